/*
 * Lets the user pick the type of a company's part in a project and saves it. With a corpItem in
 * the route the unit is already in the project and only its type is updated; without one the unit
 * is created. The choice lives in state, which can start from a kept form, and the type the page
 * opened with stays aside to tell whether anything was changed.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { CoperationCorp, Partner } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import {
  createCoperationCorps,
  getCoperationCorpsList,
  type ProjectDetail,
  updateCoperationCorps,
} from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { textItem } from '../bars';
import { CORPS_TYPE_ENUM } from './unitTypes';

interface Params {
  projectInfo: ProjectDetail;
  partner: Partner;
  /** Given, the unit is in the project already. */
  corpItem?: CoperationCorp;
}

interface State {
  type?: string;
}

/** What a company does in the project. */
class CorpTypeListView extends Component<WritingPageProps<Params>, State> {
  /**
   * Undefined when the company is being added, so that choosing a first type counts as input.
   */
  private start = this.props.route.params.corpItem?.coperationAuthEnum;
  /**
   * Kept per project and company, so a choice left unsaved for one company does not turn up for
   * another. It must stand above state, which reads it while the fields are being set.
   */
  private kept = new KeptForm<State>(
    'CorpTypeListPage',
    this.props.route.params.projectInfo.id,
    this.props.route.params.partner.id,
  );
  /**
   * A kept choice goes before the stored type; start still holds the stored one, so the restored
   * choice counts as input if it differs.
   */
  state: State = this.kept.state ?? { type: this.start };

  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: textItem('保存', this.save) });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, partner, corpItem } = route.params;
    const { type } = this.state;
    const tenantId = tempProjectTenantId();
    // Looks the type up in the table, so a stored type that the grid does not offer is refused as
    // well as none at all. The test for an empty type also narrows it to a string for the calls
    // below.
    if (!CORPS_TYPE_ENUM.some(({ coperationAuthEnum }) => coperationAuthEnum === type) || !type)
      return Toast.info('请指定单位类别');
    if (corpItem) {
      return write({
        send: () => updateCoperationCorps(projectInfo.id, corpItem.id, type, partner.id, tenantId),
        failure: '修改协作单位信息失败',
        onDone: () => leaveForm(navigation),
      });
    }
    // Holds the two fields by which the attempt knows the unit: its type and its company.
    const unit = { coperationAuthEnum: type, coperationId: partner.id };
    write({
      send: () =>
        this.kept.attempt.send(unit, {
          // The key belongs to the attempt and goes out with the create call.
          create: ({ coperationAuthEnum }, key) =>
            createCoperationCorps(projectInfo.id, coperationAuthEnum, partner.id, tenantId, key),
          own: ['coperationAuthEnum', 'coperationId'],
          isAnonymous: true,
          listNewest: () => getCoperationCorpsList(projectInfo.id, null, false, tenantId),
          // For a unit that the list turns out to hold already: it gets the chosen type by its id,
          // and no second one is created.
          change: ({ id }, { coperationAuthEnum }) =>
            updateCoperationCorps(projectInfo.id, id, coperationAuthEnum, partner.id, tenantId),
        }),
      failure: '创建协作单位失败',
      onDone: () => {
        Toast.info('添加成功', 1.5);
        // With the list of companies below it.
        leaveForm(navigation, 2);
      },
    });
  };

  render() {
    // Compares values, so going back to the type that the page opened with counts as no input.
    return (
      <FormPage hasInput={this.state.type !== this.start} keep={() => this.kept.keepState(this.state)}>
        <KLVListRow>
          <Text style={styles.title}>单位类型</Text>
          <View style={styles.types}>
            <SelectableGridView
              data={CORPS_TYPE_ENUM}
              getItemText={({ name }) => name}
              isSelected={({ coperationAuthEnum }) => coperationAuthEnum === this.state.type}
              onItemSelected={({ coperationAuthEnum }) => this.setState({ type: coperationAuthEnum })}
            />
          </View>
        </KLVListRow>
      </FormPage>
    );
  }
}

export const CorpTypeListPage = writingPage(CorpTypeListView, { title: '指定单位角色' });

const styles = StyleSheet.create({
  title: {
    paddingTop: 14,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 16,
    color: AppTheme.textColor,
  },
  types: { padding: AppTheme.pageMargin },
});
