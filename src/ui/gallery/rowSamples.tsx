/*
 * Builds the gallery section for list rows, pickers, expandable blocks, picture lists and
 * selectable tags, grouped in cards as on a real screen. Everything is drawn from constants in one
 * pass. The handlers do nothing, so a value passed as a prop stays the same whatever is tapped.
 */
import { Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { DateGroupHeaderView } from '../lists/DateGroupHeaderView';
import { NetImagesView } from '../pictures/NetImagesView';
import { ActionSheetSelectView } from '../rows/ActionSheetSelectView';
import { ExpandableBar } from '../rows/ExpandableBar';
import { ExpandableItemView } from '../rows/ExpandableItemView';
import { InputListRow } from '../rows/InputListRow';
import { KLVDatePicker } from '../rows/KLVDatePicker';
import { KLVListRow } from '../rows/KLVListRow';
import { PanelViewContainer } from '../rows/PanelViewContainer';
import { RowViewContainer } from '../rows/RowViewContainer';
import { SelectableGridView } from '../rows/SelectableGridView';
import { SelectableTagList } from '../rows/SelectableTagList';

const nothing = () => undefined;
/**
 * Shared by two pickers: 设计阶段 passes selectIndex 1, the position of 施工图阶段, while 版本 passes no
 * index and so shows the row before a choice is made.
 */
const stages = [{ name: '方案阶段' }, { name: '施工图阶段' }];

/**
 * Most components appear in contrasting pairs, such as a switch with switchValue set and one
 * without, or an ExpandableBar with expand and one without. 区域 gets no dataList at all, unlike the
 * other two pickers. In the grid isSelected compares with a constant, so 合格 is the one marked
 * item. In the tag list index < 2 marks 建筑 and 结构 and leaves the other three unselected. String
 * serves as getItemText because the items are already strings, which it returns unchanged.
 */
export const rowSamples = () => (
  <View>
    <KLVListRow>
      <KLVListRow.Item title="标段" detail="一标段" onPress={nothing} bottomSeparator="full" />
      <KLVListRow.Item
        title="质检项目"
        detail="混凝土工程 / 裂缝 / 现浇结构外观质量一般缺陷"
        detailLines={2}
        onPress={nothing}
        bottomSeparator="full"
      />
      <KLVListRow.SwitchItem title="需要整改" switchValue onValueChange={nothing} bottomSeparator="full" />
      <KLVListRow.SwitchItem title="验收合格" onValueChange={nothing} />
    </KLVListRow>
    <KLVListRow>
      <InputListRow title="进场数量" placeholder="请输入" extraText="吨" />
      <KLVDatePicker title="整改期限" onDateChange={nothing} textStyle={{ alignItems: 'flex-end' }} />
      <ActionSheetSelectView title="设计阶段" dataList={stages} selectIndex={1} selectCallback={nothing} />
      <ActionSheetSelectView title="版本" dataList={stages} showRequired selectCallback={nothing} />
      <ActionSheetSelectView title="区域" initial selectCallback={nothing} bottomSeparator="none" />
    </KLVListRow>
    <DateGroupHeaderView text="2024-05-16" />
    <KLVListRow>
      <ExpandableBar title="验收信息" headerColor={AppTheme.reviewColor} actionText="复查" expand>
        <KLVListRow.Item title="验收单位" detail="监理公司甲" hideArrow />
      </ExpandableBar>
      <ExpandableBar title="送检信息">
        <KLVListRow.Item title="验收单位" detail="监理公司甲" hideArrow />
      </ExpandableBar>
      <ExpandableItemView title={<Text style={{ padding: 12, fontSize: 16 }}>混凝土工程</Text>}>
        <KLVListRow.Item title="裂缝" />
      </ExpandableItemView>
      <NetImagesView files={[{ objectId: 'a' }, { objectId: 'b' }]} />
    </KLVListRow>
    <PanelViewContainer panelStyle={{ margin: 12, padding: 12 }}>
      <RowViewContainer>
        <Text>混凝土工程</Text>
      </RowViewContainer>
    </PanelViewContainer>
    <KLVListRow style={{ padding: 12 }}>
      <SelectableGridView
        data={['合格', '不合格', '优秀做法']}
        getItemText={String}
        isSelected={item => item === '合格'}
      />
    </KLVListRow>
    <KLVListRow style={{ padding: 12 }}>
      <SelectableTagList
        title="专业"
        dataList={['建筑', '结构', '给排水', '暖通空调', '电气'].map((name, index) => ({
          name,
          selected: index < 2,
        }))}
        callback={nothing}
      />
    </KLVListRow>
  </View>
);
