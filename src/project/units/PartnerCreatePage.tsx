/*
 * Collects the data of a new partner company and sends it to the tenant's list of partners. The
 * fields live in the component state, which begins as what KeptForm holds or else as a blank form
 * with a ready-made code. A press on 保存 runs the check first, and only a complete form reaches
 * write, which gets the sending, the failure text and the way out. FormPage is told whether there
 * is input and how to keep it.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import { loadPartnerCategoryDict } from '@/api/dictionaries';
import { createPartner, getPartners, updatePartner } from '@/api/projectBasics';
import type { DictItem } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { Loaded } from '@/ui/states/Loaded';
import { textItem } from '../bars';
import { TextRows } from '../TextRows';
import { getBillCode } from './getBillCode';

interface State {
  code: string;
  name: string;
  alias: string;
  partnerCategoryInfos: DictItem[];
}

/** Why the partner cannot be saved; nothing when it can. */
const checkPartner = ({ code, name, alias, partnerCategoryInfos }: State): string => {
  // The first gap ends the check, in the order in which the page shows the fields: with name and
  // alias both empty, only 请填写单位名称 comes back. The empty string at the end means that there is no
  // fault, so callers test the result for truth.
  if (!code) return '请填写单位编码';
  if (!name) return '请填写单位名称';
  if (!alias) return '请填写单位简称';
  return partnerCategoryInfos.length > 0 ? '' : '请选择单位类别';
};

/** A company that the tenant has not worked with before. */
class PartnerCreateView extends Component<WritingPageProps<{ projectInfo: ProjectDetail }>, State> {
  /**
   * Stays the same object for the life of the component, because render compares the state with it
   * by identity. The code is built from the clock: at 1700012345678 ms it is HZDW, then 231115 for
   * the day, then 1234, which are characters 5 to 8 of the time. Those digits move on every ten
   * seconds.
   */
  private start: State = {
    code: getBillCode('HZDW'),
    name: '',
    alias: '',
    partnerCategoryInfos: [],
  };
  private kept = new KeptForm<State>('PartnerCreatePage', tempProjectTenantId());
  /**
   * Must come after start and kept, since class fields are set in order. A restored form is a
   * different object from start, so it counts as input from the first render.
   */
  state = this.kept.state ?? this.start;

  /**
   * Set once is enough: save is bound to the instance and reads the state at the time of the
   * press.
   */
  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: textItem('保存', this.save) });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { deptName, parentDeptId: deptId } = route.params.projectInfo;
    // The date is taken from the kept form's moment, not from the clock at the time of the press.
    const createDate = formatUnixtimestampSimple(this.kept.moment);
    const partner = { ...this.state, createDate, deptName, deptFullName: deptName, deptId };
    // Read once, so that creating the partner and listing the newest ones concern the same tenant.
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    const fault = checkPartner(this.state);
    if (fault) return refuse(fault);
    write({
      send: () =>
        this.kept.attempt.send(partner, {
          // The key comes from the attempt and is passed on with the content; a call without it
          // would lose the link between the two.
          create: (content, key) => createPartner(content, tenantId, key),
          own: ['code', 'name', 'alias', { partnerCategoryInfos: ['code'] }],
          isAnonymous: true,
          listNewest: () => getPartners(tenantId),
          // No page could correct it later.
          change: ({ id }, content) => updatePartner(id, content),
        }),
      failure: '创建合作单位失败',
      onDone: () => leaveForm(navigation),
    });
  };

  private isChosen = ({ code }: DictItem) =>
    this.state.partnerCategoryInfos.some(category => category.code === code);

  /**
   * Categories are told apart by code, not by object. With A and B chosen, a tap on A leaves B,
   * and a tap on C gives A, B, C. A new array is made each time.
   */
  private toggle = (category: DictItem) =>
    this.setState(({ partnerCategoryInfos: chosen }) => ({
      partnerCategoryInfos: this.isChosen(category)
        ? chosen.filter(({ code }) => code !== category.code)
        : [...chosen, category],
    }));

  /**
   * Each setState makes a new state object, so hasInput stays true even after the user has emptied
   * a field again.
   */
  render() {
    return (
      <FormPage hasInput={this.state !== this.start} keep={() => this.kept.keepState(this.state)}>
        <TextRows
          placeholder="必填项"
          rows={[
            ['code', '单位编码'],
            ['name', '单位名称'],
            ['alias', '单位简称'],
          ]}
          values={this.state}
          onChange={change => this.setState(change as Pick<State, 'name'>)}
        />
        <KLVListRow>
          <Text style={styles.title}>单位类别</Text>
          <View style={styles.categories}>
            <Loaded
              isPart
              followsWrites={false}
              fetchData={async () => (await loadPartnerCategoryDict(tempProjectTenantId())).data}
              render={categories => (
                <SelectableGridView<DictItem>
                  data={categories}
                  getItemText={({ name }) => name}
                  isSelected={this.isChosen}
                  onItemSelected={this.toggle}
                />
              )}
            />
          </View>
        </KLVListRow>
      </FormPage>
    );
  }
}

export const PartnerCreatePage = writingPage(PartnerCreateView, { title: '创建合作单位' });

const styles = StyleSheet.create({
  title: { paddingTop: 14, paddingHorizontal: AppTheme.pageMargin, fontSize: 16, color: AppTheme.textColor },
  categories: { padding: AppTheme.pageMargin },
});
