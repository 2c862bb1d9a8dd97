/*
 * Draws one list row for each entry of `openers`, with the key as its title and the function as
 * the action of a tap. The openers show dialogs, sheets and overlays with fixed contents, or push
 * a sample page. Where an answer is of interest, `tell` shows it in a toast, so a tap can be
 * followed to its result.
 */
import { Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { FilterPaneView } from '../filters/FilterPaneView';
import { KLVGrid } from '../lists/KLVGrid';
import { ToOfflineOverLay, ToOnlineOverLay } from '../offlineMode/modeOverLays';
import { NotWifiOverLay } from '../offlineMode/NotWifiOverLay';
import { ToCleanDialog } from '../offlineMode/ToCleanDialog';
import { ActionInputModal } from '../overlays/ActionInputModal';
import { ActionModal } from '../overlays/ActionModal';
import { KLVActionSheet } from '../overlays/KLVActionSheet';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { KLVListRow } from '../rows/KLVListRow';

/**
 * `String` lets one helper take whatever a dialog answers: a text stays as it is, and an array of
 * 1#楼 and 2#楼 reads 1#楼,2#楼.
 */
const tell = (text: unknown) => Toast.info(String(text));

const buildings = Array.from({ length: 40 }, (_, index) => `${index + 1}#楼`);

/**
 * Built once and used by both the plain and the blurred panel; a React element only describes a
 * view, so it can be shown in more than one place.
 */
const grid = (
  <KLVGrid
    data={[
      { name: '质检单', source: 'icon_create_quality' },
      { name: '安全隐患单', source: 'icon_security_new_create' },
      { name: '材设单', source: 'icon_create_facility' },
      { name: '实测实量单', source: 'icon_measurement' },
      { name: '离线管理', source: 'icon_main_bottom_offline' },
    ]}
    onPress={item => tell(item.name)}
  />
);

/**
 * Shared by all openings, yet each one begins with nothing selected: the pane works on a copy, and
 * the opener below does not keep the confirmed groups.
 */
const filter = {
  hasChange: false,
  groups: [
    {
      name: '单据类型',
      items: ['问题整改', '优秀做法', '隐蔽验收'].map(name => ({ name, selected: false })),
    },
    {
      name: '单据状态',
      items: ['待提交', '待整改', '待复查', '已延迟'].map(name => ({ name, selected: false })),
    },
  ],
};

const openers: Record<string, () => void> = {
  提示: () => ActionModal.alert('提示', '数量超过限制', [{ text: '知道了' }]),
  确认删除: () =>
    ActionModal.alertConfirm(
      '是否确认删除？',
      '删除当前数据后，数据不可恢复哦！',
      { text: '取消' },
      { text: '删除', onPress: () => tell('已删除') },
    ),
  竖排按钮: () =>
    ActionModal.alert(
      '流量提醒',
      '当前非Wi-Fi环境，是否继续传输？',
      [{ text: '继续传输' }, { text: '暂停，wifi下自动传输' }, { text: '取消传输' }],
      true,
    ),
  没有内容: () => ActionModal.alertConfirm('是否确认退出当前页面？', ''),
  输入: () => ActionInputModal.showConfirm('新建文件夹', '', {}, { onPress: tell }, '施工图'),
  输入有误: () =>
    ActionInputModal.showConfirm('重命名', '请输入新的名称', {}, { onPress: tell }, '施工图', '重命名失败!'),
  单选: () =>
    SelectActionSheet.show({ items: buildings, selectedIndex: 2, getItemText: String, onSelected: tell }),
  多选: () =>
    SelectActionSheet.showMultiSelect({
      title: '选择单体',
      items: buildings.slice(0, 5),
      selected: ['2#楼'],
      // The caller says when two items are the same. For strings `===` compares the text, so 2#楼
      // matches the entry in `buildings` though it is written out separately.
      equal: (one, other) => one === other,
      getItemText: String,
      onOk: tell,
    }),
  日期: () => SelectActionSheet.showDate({ title: '整改期限', onOk: date => tell(date.toDateString()) }),
  长列表: () => storage.pushNext(null, 'ListSample'),
  字母列表: () => storage.pushNext(null, 'LetterSample'),
  时间段: () => storage.pushNext(null, 'PeriodSample'),
  图标面板: () => KLVActionSheet.show(<View style={{ padding: 12 }}>{grid}</View>),
  模糊面板: () => KLVActionSheet.show(<View style={{ padding: 12 }}>{grid}</View>, { blur: true }),
  筛选: () =>
    FilterPaneView.showFilterRight(
      filter,
      info => tell(info ? '已筛选' : '已取消'),
      (group, item) => {
        // Unlike `flipItem`, this changes the item in place and answers the same group. It works
        // because the item belongs to the pane's own copy, and the pane puts a new array around
        // the group.
        item.selected = !item.selected;
        return group;
      },
    ),
  清除缓存: () => ToCleanDialog.show(() => tell('已清除')),
  流量提醒: () =>
    NotWifiOverLay.show(
      () => tell('继续'),
      () => tell('暂停'),
      () => tell('取消'),
    ),
  离线建议: () => {
    ToOfflineOverLay.setShow();
    ToOfflineOverLay.show();
  },
  在线建议: () => {
    ToOnlineOverLay.setShow();
    ToOnlineOverLay.show();
  },
  加载: () => Toast.loading('正在提交', 2),
};

/**
 * Rows follow the order in which the openers are written, which objects keep as long as no key is
 * a whole number.
 */
export const dialogSamples = () => (
  <KLVListRow>
    {Object.entries(openers).map(([title, open]) => (
      <KLVListRow.Item
        key={title}
        title={<Text style={{ fontSize: 16 }}>{title}</Text>}
        onPress={open}
        bottomSeparator="indent"
      />
    ))}
  </KLVListRow>
);
