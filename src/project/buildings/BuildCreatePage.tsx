/*
 * Edits the code, the name and two dates of a building, or creates one when the route has no item.
 * The EditForm supplies the first state and keeps the input; save checks the required texts and
 * then hands write one of two jobs. An existing building is merged with its newest record and
 * updated, after which the page is left. A new one goes through the form's attempt and leads to
 * the finish page.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { createBuild, getBuildingList, updateBuild } from '@/api/projectBasics';
import { DateUtil } from '@/core/DateUtil';
import type { Building } from '@/core/types';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { formatShortDay } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { formBar } from '../bars';
import { leaveFor, leaveWith } from '../leaveWith';
import { INCOMPLETE, NOT_SAVED } from '../partTexts';
import { TextRows } from '../TextRows';
import { findBuilding, toDay } from './buildings';

interface State {
  code: string;
  name: string;
  presaleTime: string;
  openingTime: string;
}

/** Without a building a new one. */
type Params = { projectInfo: ProjectDetail; item?: Building };

const DATES = [
  ['presaleTime', '预售证获取日期'],
  ['openingTime', '开盘日期'],
] as const;

/**
 * The form's start and the newest record read before an update both pass through here, so they
 * have the same shape: absent fields are empty texts, and '2021-03-05' becomes '2021-3-5' in both.
 */
const toState = (building?: Building): State => ({
  code: building?.code ?? '',
  name: building?.name ?? '',
  presaleTime: toDay(building?.presaleTime),
  openingTime: toDay(building?.openingTime),
});

class BuildCreateView extends Component<WritingPageProps<Params>, State> {
  /**
   * Fields are set in the order they are written: the form needs the building, and the state needs
   * the form.
   */
  private building = this.props.route.params.item;
  private form = new EditForm(
    toState(this.building),
    'BuildCreatePage',
    this.props.route.params.projectInfo.id,
    this.building?.id,
  );
  /**
   * render compares the state with form.start by identity. setState makes a new object, so a
   * letter typed and deleted again still counts as input.
   */
  state = this.form.state;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo } = route.params;
    const { building } = this;
    // Picks the four fields by name, so nothing else that the state may hold gets into the
    // request.
    const toBody = ({ code, name, openingTime, presaleTime }: State) => ({
      ...{ code, name, openingTime, presaleTime },
      projectId: projectInfo.id,
    });
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    // The dates may stay empty; only the code and the name are required.
    if (!this.state.code || !this.state.name) return refuse(INCOMPLETE);
    if (building) {
      // Should the list no longer hold the building, the one the page was opened with is taken as
      // the newest.
      const readNewest = async () => toState((await findBuilding(projectInfo, building.id)) ?? building);
      return write({
        send: async () => {
          const values = await this.form.own.over(this.state, readNewest);
          return updateBuild(projectInfo.id, toBody(values), tenantId, building.id);
        },
        ...NOT_SAVED,
        onDone: leaveWith(navigation, '更新楼栋成功'),
      });
    }
    write({
      // The attempt gets the ways to create, list and change a building and decides itself which
      // to call; key comes from it and goes along with the create request.
      send: () =>
        this.form.attempt.send(toBody(this.state), {
          create: (content, key) => createBuild(projectInfo.id, content, tenantId, key),
          isAnonymous: true,
          listNewest: () => getBuildingList(tenantId, projectInfo.id),
          own: ['code', 'name', 'openingTime', 'presaleTime'],
          // The id is that of the record the attempt hands over, as a new building has none in
          // this page.
          change: ({ id }, content) => updateBuild(projectInfo.id, content, tenantId, id),
        }),
      ...NOT_SAVED,
      // The finish page needs the record as its item: its id tells for which building floors are
      // created next.
      onDone: ({ record: item }) => {
        Toast.info('楼栋创建成功', 2);
        leaveFor(navigation, 'BuildCreateFinishPage', { projectInfo, item });
      },
    });
  };

  render() {
    return (
      <FormPage hasInput={this.state !== this.form.start} keep={() => this.form.keep(this.state)}>
        <TextRows
          placeholder="必填项"
          rows={[
            ['code', '楼栋编码'],
            ['name', '楼栋名称'],
          ]}
          values={this.state}
          onChange={change => this.setState(change as State)}
        />
        <KLVListRow>
          {DATES.map(([name, title], index) => {
            // A text that is no day, such as '2020年底', gives the picker no date but is shown as
            // its placeholder. It stays in the state until a date is picked, so saving sends it
            // back as it came.
            const day = this.state[name];
            // For the first date the separator is false, which React leaves out, so the line
            // stands only between the two.
            return [
              index > 0 && <SeparatorView key="line" type="indent" />,
              <KLVDatePicker
                key={name}
                title={title}
                date={DateUtil.isDay(day) ? DateUtil.getTime(day) : null}
                showDefaultDate={false}
                placeHolder={day || '请选择'}
                textStyle={styles.date}
                contentStyle={!day && styles.hint}
                onDateChange={date =>
                  this.setState({ [name]: formatShortDay(date.getTime()) } as unknown as State)
                }
              />,
            ];
          })}
        </KLVListRow>
      </FormPage>
    );
  }
}

export const BuildCreatePage = writingPage(BuildCreateView, { title: '创建楼栋' });

const styles = StyleSheet.create({
  date: { alignItems: 'flex-end' },
  hint: { color: AppTheme.thirdTextColor },
});
