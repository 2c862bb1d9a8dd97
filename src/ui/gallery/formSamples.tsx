/*
 * Builds the form section of the gallery: rows for choosing a value, picture and tag editors, and
 * one FormFieldKit for most of its showType values. The data is fixed and the callbacks do
 * nothing, apart from a toast on tag deletion, so no choice made here is stored by this code.
 */
import { View } from 'react-native';
import { Toast } from '@/framework/Toast';
import { ImageChooserView } from '../pictures/ImageChooserView';
import { ActionSheetSelectRow } from '../rows/ActionSheetSelectRow';
import { FormFieldKit } from '../rows/FormFieldKit';
import { KLVListRow } from '../rows/KLVListRow';
import { RequiredStarLabel } from '../rows/RequiredStarLabel';
import { SelectRow } from '../rows/SelectRow';
import { TagListEditor } from '../rows/TagListEditor';

/**
 * One shared do-nothing handler, for rows that take a callback when the sample has nothing to
 * change.
 */
const nothing = () => undefined;
const segments = [{ name: '一标段' }, { name: '二标段' }];
/**
 * The third name is far longer than the others, to show how a tag copes with text wider than its
 * row.
 */
const people = ['监理甲', '施工甲', '一个名字特别特别特别特别特别特别特别特别特别长的人'];

/**
 * Edge cases sit beside plain ones: selectIndex -1 matches no entry of segments, 区域 gets an empty
 * list, and the images field gets one entry without a url and one whose picture is missing. The
 * last FormFieldKit leaves out showType and so shows the default kind. Deleting a tag toasts its
 * text and leaves people as it is.
 */
export const formSamples = () => (
  <View>
    <KLVListRow>
      <ActionSheetSelectRow title="标段" showStar dataList={segments} selectCallback={nothing} />
      <ActionSheetSelectRow title="责任人" showStar showRequired selectIndex={-1} dataList={segments} />
      <ActionSheetSelectRow title="区域" initial dataList={[]} />
      <RequiredStarLabel showStar childView={<SelectRow title="质检项目" content="混凝土工程 / 裂缝" />} />
      <SelectRow title="关联图纸" placeholder="未选择" onPress={nothing} bottomSeparator="none" />
    </KLVListRow>
    <KLVListRow style={{ padding: 12, gap: 12 }}>
      <ImageChooserView />
      <TagListEditor dataList={people} onDelete={item => Toast.info(item)} addItem={nothing} />
    </KLVListRow>
    <KLVListRow>
      <FormFieldKit showType="headerInfo" leftTitle="请依次完成下列内容输入" />
      <FormFieldKit showType="info" leftTitle="验收单位：" content="监理公司甲" onClick={nothing} />
      <FormFieldKit showType="line" />
      <FormFieldKit showType="input" leftTitle="批次编号：" content="P-17" onChangeText={nothing} />
      <FormFieldKit.NumericTextInput leftTitle="进场数量：" />
      <FormFieldKit showType="link" leftTitle="合格证：" content="合格证.pdf" onClick={nothing} />
      <FormFieldKit showType="images" urls={[{}, { url: 'https://localhost/missing.png' }]} />
      <FormFieldKit leftTitle="材设名称：" content="热轧带肋钢筋" />
    </KLVListRow>
  </View>
);
