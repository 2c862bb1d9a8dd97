/*
 * Shows one unit of a project with the details of its company, and lets the user change its type
 * or remove it. A load first looks the unit up in the project's current list, then asks for the
 * partner behind it; a missing unit ends the load with nothing, while a missing partner only
 * leaves rows empty. Removing goes through a confirmation and the write prop, and uses the same
 * lookup to see whether the unit is gone.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { deleteCoperationCorps, getPartner } from '@/api/projectBasics';
import { SmallButton } from '@/bills/list/SmallButton';
import { askTwice } from '@/core/askTwice';
import { storage } from '@/core/storage';
import type { CoperationCorp, Partner } from '@/core/types';
import { leaveForm } from '@/forms/LeaveGuard';
import { parseErrorRespose } from '@/forms/parseErrorRespose';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Toast } from '@/framework/Toast';
import { getCoperationCorpsList, type ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { ModuleIcon } from '@/ui/icons/icons';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { Loaded } from '@/ui/states/Loaded';
import { textItem } from '../bars';
import { CORPS_TYPE_ENUM, toUnitIcon } from './unitTypes';

interface Params {
  projectInfo: ProjectDetail;
  corpItem: CoperationCorp;
}

/**
 * The unit comes from the project's list, the partner from a request of its own. The partner is
 * partial because only its id is left when that request fails.
 */
interface UnitDetail {
  unit: CoperationCorp;
  partner: Partial<Partner>;
}

const NO_PARTNER = '获取合作单位详情失败';

/**
 * The capital is tested before the unit of money is added: 500 gives '500 万元', while a missing
 * value stays empty and does not read 'undefined 万元'.
 */
const toRows = (partner: Partial<Partner>): [title: string, value: unknown][] => [
  ['资质等级', partner.grade],
  ['组织机构代码', partner.orgCode],
  ['注册资金', partner.regCapital && `${partner.regCapital} 万元`],
  ['经营范围', partner.scope],
  ['法人代表', partner.contactor],
  ['联系电话', partner.phone],
  ['地址', partner.address],
];

/** A company from outside, with its part in the project. */
class CorpDetailView extends Component<WritingPageProps<Params>> {
  /**
   * The button does not wait for the load. Removing needs only the ids from the route, so it works
   * even when the details could not be fetched.
   */
  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: textItem('移除', this.askToRemove) });
  }

  /**
   * Only the id of the route's corpItem is used. The rest is read from a fresh list, so a type
   * changed since the page was opened shows up after a reload.
   */
  private findUnit = async (): Promise<CoperationCorp | undefined> => {
    const { projectInfo, corpItem } = this.props.route.params;
    const units = await getCoperationCorpsList(projectInfo.id, null, false, tempProjectTenantId());
    return units?.data.find(({ id }) => id === corpItem.id);
  };

  /** Without it the company can still be given another part in the project, or be taken out. */
  private fetchPartner = async ({ coperationId }: CoperationCorp): Promise<Partial<Partner>> => {
    try {
      const { data } = await askTwice(() => getPartner(coperationId, tempProjectTenantId()));
      if (data) return data;
      // An answer without data joins the failed requests in the catch below, so both end in a
      // message and the bare id.
      throw new Error(NO_PARTNER);
    } catch (error) {
      Toast.info(await parseErrorRespose(error, NO_PARTNER));
      // The id is enough to go on with: it is all that CorpTypeListPage reads of a partner.
      return { id: coperationId };
    }
  };

  /**
   * The two requests cannot run side by side, because the partner is asked for by the unit's
   * coperationId. Without a unit the second one is skipped and undefined is returned, the case
   * that missingText is for.
   */
  private fetchData = async (): Promise<UnitDetail | undefined> => {
    const unit = await this.findUnit();
    return unit && { unit, partner: await this.fetchPartner(unit) };
  };

  private askToRemove = () =>
    ActionModal.alertConfirm(
      '',
      '要将当前协作单位从项目中删除么？',
      { text: '取消' },
      { text: '删除', onPress: this.remove },
    );

  /**
   * Reached only through the confirmation. The check after the delete call reads the list again
   * and counts the removal as done when the unit's id is no longer in it.
   */
  private remove = () => {
    const { projectInfo, corpItem } = this.props.route.params;
    this.props.write({
      send: () =>
        sendUnlessDone(
          () => deleteCoperationCorps(projectInfo.id, [corpItem.id], tempProjectTenantId()),
          async () => !(await this.findUnit()),
        ),
      failure: '修改协作单位信息失败',
      onDone: () => leaveForm(this.props.navigation),
    });
  };

  private renderUnit = ({ unit, partner }: UnitDetail) => {
    const { navigation, route } = this.props;
    const { projectInfo } = route.params;
    // Stays undefined for a type that the table does not list; the row then has no detail, and the
    // page still renders.
    const type = CORPS_TYPE_ENUM.find(
      ({ coperationAuthEnum }) => coperationAuthEnum === unit.coperationAuthEnum,
    );
    // Hands on the unit as just loaded and not the one from the route, so that the next page
    // starts from the current type.
    const changeType = () =>
      storage.pushNext(navigation, 'CorpTypeListPage', { projectInfo, corpItem: unit, partner });
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <View style={styles.head}>
          <ModuleIcon name={toUnitIcon(unit)} size={56} />
          <Text numberOfLines={linesFor(2)} style={styles.name}>
            {unit.coperationName}
          </Text>
          <Text style={styles.code}>{`编码：${unit.coperationCode ?? ''}`}</Text>
        </View>
        <KLVListRow>
          <View style={styles.titleRow}>
            <Text style={styles.title}>详情</Text>
            <SmallButton icon="icon_edit_pen" label="编辑单位类型" onPress={changeType} />
          </View>
          <LabelValueRow title="单位类型" detail={type?.name} />
        </KLVListRow>
        <KLVListRow>
          <View style={styles.titleRow}>
            <Text style={styles.title}>更多信息</Text>
          </View>
          {toRows(partner).map(([title, value]) => (
            <LabelValueRow key={title} title={title} detail={value ? String(value) : ''} />
          ))}
        </KLVListRow>
      </ScrollView>
    );
  };

  render() {
    return (
      <Loaded missingText="协作单位不存在或已被移除" fetchData={this.fetchData} render={this.renderUnit} />
    );
  }
}

export const CorpDetailPage = writingPage(CorpDetailView, { title: '详情' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  head: { paddingTop: 20, paddingBottom: 10, paddingHorizontal: 24, alignItems: 'center', gap: 6 },
  name: { fontSize: 18, lineHeight: 26, fontWeight: 'bold', textAlign: 'center', color: AppTheme.textColor },
  code: { fontSize: 14, color: AppTheme.thirdTextColor },
  titleRow: {
    minHeight: AppTheme.touchSize,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
  },
  title: { flex: 1, fontSize: 16, fontWeight: 'bold', color: AppTheme.textColor },
});
