/*
 * Lets the user tick the parties that take part in a measurement, in one of two modes. For a new
 * bill the choice starts from the store, includes the user's own parties, which cannot be
 * unticked, and is patched back on confirming. For a bill passed in the route it starts from that
 * bill's parties, locks none and is handed to saveParticipants. Until confirmed, the choice lives
 * only in local state.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import type { MeasurementInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { FormFooter } from '@/forms/FormFooter';
import { AppTheme, tint } from '@/framework/AppTheme';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Icon, type IconName, ModuleIcon } from '@/ui/icons/icons';
import { saveParticipants } from '../edit/measurementDetailActions';
import { type BasicInfo, type MeasurementState, patchBasicInfo } from '../measurementSlices';
import { mergeParties } from './measurementBuilders';

/**
 * Serves twice: as the list to offer when the store has none or a bill exists already, and as the
 * place where icons are looked up by code.
 */
const PARTIES: (DictItem & { icon: IconName })[] = [
  { code: 'Domvale_Measurement_Dept_Type_Construct', name: '施工方', icon: 'icon_dept_sgdw' },
  { code: 'Domvale_Measurement_Dept_Type_Domvale', name: '建设方', icon: 'icon_dept_nbdw' },
  { code: 'Domvale_Measurement_Dept_Type_Supervision', name: '监理方', icon: 'icon_dept_jldw' },
];

interface Props {
  navigation: Navigation;
  /** With a bill that exists already, the choice is saved to it. */
  route: { params?: { inspectionInfo?: MeasurementInfo; work?: string } };
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
  saveParticipants(navigation: Navigation, work: string, parties: DictItem[]): void;
}

/**
 * Parties are matched by code alone, since equal ones may come as different objects from the
 * store, the bill or the list above.
 */
const has = (parties: DictItem[], { code }: DictItem) => parties.some(party => party.code === code);

class MeasurementParticipantView extends Component<Props, { chosen: DictItem[] }> {
  /**
   * Runs while the instance is being built, so findChosen and the getters it uses must stay on the
   * prototype; as arrow fields further down they would still be undefined.
   */
  state = { chosen: this.findChosen() };

  /**
   * Its presence decides the mode for the whole page: what is offered, what is locked and where
   * the choice goes.
   */
  private get bill(): MeasurementInfo | undefined {
    return this.props.route.params?.inspectionInfo;
  }

  /** Who sets up a bill takes part in it. */
  private get locked(): DictItem[] {
    return this.bill ? [] : this.props.basicInfo.userParticipant;
  }

  private findChosen(): DictItem[] {
    // A bill without deptTypes starts with nothing ticked.
    if (this.bill) return (this.bill.deptTypes as DictItem[] | undefined) ?? [];
    // The locked parties are merged in from the start, because flip ignores them and the user
    // could not add them by hand.
    return mergeParties(this.props.basicInfo.selectedParticipants, this.locked);
  }

  private flip = (party: DictItem) => {
    // A tap on a locked party does nothing, so it stays in the choice until confirming.
    if (has(this.locked, party)) return;
    this.setState(({ chosen }) => ({
      chosen: has(chosen, party) ? chosen.filter(({ code }) => code !== party.code) : [...chosen, party],
    }));
  };

  private confirm = () => {
    const { navigation, route, patchBasicInfo: patch, saveParticipants: save } = this.props;
    const { chosen } = this.state;
    // An existing bill leaves the store's basicInfo untouched here; navigation is handed over with
    // the choice, and this page does not go back by itself.
    if (this.bill) return save(navigation, route.params?.work ?? '', chosen);
    patch({ selectedParticipants: chosen });
    storage.goBack(navigation);
  };

  /**
   * A party from the store carries no icon of its own, so it is found by code, with a fixed one
   * for codes not in PARTIES. Only code and name go to flip, which keeps the icon out of what is
   * saved.
   */
  private renderTile = ({ code, name }: DictItem) => {
    const isChosen = has(this.state.chosen, { code, name });
    const icon = PARTIES.find(party => party.code === code)?.icon ?? 'icon_dept_jldw';
    return (
      <Pressable
        key={code}
        role="checkbox"
        aria-checked={isChosen}
        accessibilityLabel={name}
        style={[styles.tile, isChosen && styles.chosen]}
        onPress={() => this.flip({ code, name })}
      >
        <ModuleIcon name={icon} size={56} />
        <Text style={styles.name}>{name}</Text>
        {isChosen && <Icon name="icon_tenant_selected" size={20} style={styles.mark} />}
      </Pressable>
    );
  };

  render() {
    const { participants } = this.props.basicInfo;
    // The store's parties are offered only for a new bill and only if there are some.
    const parties = !this.bill && participants.length > 0 ? participants : PARTIES;
    return (
      <View style={styles.page}>
        <View style={styles.tiles}>{parties.map(this.renderTile)}</View>
        <FormFooter>
          <ActionButton text="确定" onPress={this.confirm} />
        </FormFooter>
      </View>
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  basicInfo: measurementBasicInfo.basicInfo,
});

export const MeasurementParticipantPage = Object.assign(
  connect(mapState, { patchBasicInfo, saveParticipants })(MeasurementParticipantView),
  { navigationOptions: { title: '实测参与方' } },
);

/**
 * The transparent border of a tile reserves the space that the coloured one takes when chosen, so
 * nothing shifts on a tap. Three tiles side by side need at least 3 × 104 + 2 × 10 = 332 points
 * between the margins; in less they wrap, and growing fills the rest of the line.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  tiles: { flex: 1, padding: AppTheme.pageMargin, flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: {
    flexGrow: 1,
    minWidth: 104,
    minHeight: 124,
    justifyContent: 'center',
    alignItems: 'center',
    gap: 10,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  chosen: { borderColor: AppTheme.primaryColor, backgroundColor: tint(AppTheme.primaryColor, 0.04) },
  name: { fontSize: 16, color: AppTheme.textColor },
  mark: { position: 'absolute', top: 8, right: 8 },
});
