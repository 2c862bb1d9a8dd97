/*
 * Creates all floors of a building from two numbers, those above and those below ground. The texts
 * are kept as typed, and toFloorCounts turns them into the total and the underground count when
 * save is tapped. The KeptForm holds the input and the attempt, which can compare the request with
 * the floors the server has. Afterwards a new building goes on to its floor list, while otherwise
 * the form just closes.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { createBetchFloor, type FloorCounts, getFloorList } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { tempProjectTenantId } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { cancelItem } from '../bars';
import { leaveFor } from '../leaveWith';
import { INCOMPLETE, NOT_SAVED } from '../partTexts';
import { TextRows } from '../TextRows';
import type { BuildingParams } from './buildings';

interface State {
  above: string;
  below: string;
}

/** Nothing for what is no number. */
export const toFloorCounts = ({ above, below }: State): FloorCounts | null => {
  // A minus sign is dropped, since a floor below ground may be typed as one: '20' and '-2' give 20
  // and 2, hence a total of 22 with 2 underground. An empty text gives NaN.
  const [overground, underground] = [above, below].map(text => Math.abs(Number.parseInt(text, 10)));
  // NaN in either number makes the sum NaN, so the one test below covers both. A building without
  // a basement needs a '0'.
  const totalFloorNum = overground + underground;
  return Number.isNaN(totalFloorNum) ? null : { totalFloorNum, undergroundFloorNum: underground };
};

/** All floors of a building at once; the server names them. */
class FloorNumView extends Component<WritingPageProps<BuildingParams & { isNew?: boolean }>, State> {
  /**
   * Kept under the building's id, so the input for one building does not turn up in another. Must
   * stand before state, which reads from it.
   */
  private kept = new KeptForm<State>('FloorNumPage', this.props.route.params.item.id);
  state: State = this.kept.state ?? { above: '', below: '' };

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({ headerLeft: cancelItem(() => storage.goBack(navigation)) });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, item, isNew } = route.params;
    // Worked out once per tap, so the content to send stays the same even if the texts change
    // while it is under way.
    const counts = toFloorCounts(this.state);
    Keyboard.dismiss();
    if (!counts) return refuse(INCOMPLETE);
    const tenantId = tempProjectTenantId();
    write({
      send: () =>
        this.kept.attempt.send(counts, {
          create: (content, key) => createBetchFloor(tenantId, projectInfo.id, item.id, content, key),
          own: ['totalFloorNum'],
          // The building had no floors before.
          isAnonymous: true,
          listNewest: async () => {
            // Sums up the floors as a single record, because the request too is about a total: 22
            // floors read become totalFloorNum 22, to be compared with the 22 asked for. No floors
            // give an empty list, meaning that nothing was created yet. The record borrows the
            // building's id, as a total has none.
            const { length } = (await getFloorList(tenantId, projectInfo.id, item.id)).data;
            return { data: length > 0 ? [{ id: item.id, totalFloorNum: length }] : [] };
          },
        }),
      ...NOT_SAVED,
      onDone: () => {
        Toast.info('楼层创建成功', 2);
        // isNew is set by the page that follows the creation of a building; from elsewhere the
        // user returns to where the form was opened.
        if (isNew) leaveFor(navigation, 'FloorListPage', { projectInfo, item });
        else leaveForm(navigation);
      },
    });
  };

  render() {
    return (
      <FormPage
        hasInput={!!(this.state.above || this.state.below)}
        keep={() => this.kept.keepState(this.state)}
      >
        <TextRows
          placeholder="必填项"
          rows={[
            ['above', '地上楼层', 'count'],
            ['below', '地下楼层', 'count'],
          ]}
          values={this.state}
          onChange={change => this.setState(change as State)}
        />
        <ButtonView text="确定" style={styles.button} onClick={this.save} />
      </FormPage>
    );
  }
}

export const FloorNumPage = writingPage(FloorNumView, { title: '快速创建楼层' });

const styles = StyleSheet.create({
  button: { marginTop: 24, marginHorizontal: AppTheme.pageMargin },
});
