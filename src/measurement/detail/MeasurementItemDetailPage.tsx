/*
 * Explains the standard of one measured item: its facts, its description and its drawings. Only
 * the item id comes with the route; `fetchItem` gets the rest and `Loaded` passes it to
 * `renderItem`. The facts go into `InfoCard` as rows, while description and drawings use the same
 * card with no rows and their content as children.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { MeasurementItemDetail } from '@/api/measurement';
import type { Id } from '@/core/billTypes';
import { AppTheme } from '@/framework/AppTheme';
import { getMeasurementItem } from '@/services/measurementService';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { Loaded } from '@/ui/states/Loaded';
import { TYPES } from '../judge/measurementJudge';
import { toStandardText } from '../judge/toStandardText';
import { InfoCard } from './InfoCard';

interface Props {
  route: { params: { item: { itemId: Id } } };
}

/** How an item is measured and judged. */
export class MeasurementItemDetailPage extends Component<Props> {
  static navigationOptions = { title: '实测实量标准规则' };

  /**
   * An empty answer gives undefined instead of throwing. As fields, this function and `renderItem`
   * stay the same over all renders, so `Loaded` doesn't get new ones each time.
   */
  private fetchItem = async () => (await getMeasurementItem(this.props.route.params.item.itemId))?.data;

  private renderItem = (item: MeasurementItemDetail) => {
    // `judgeType` and `elementTypes` may be missing, hence the optional access below. A type
    // without an entry in `TYPES` is shown as having no design value, '无'. A point count of 0 is
    // shown as '0', and only null or undefined leaves the value empty.
    const { name, description, judgeType, elementTypes } = item;
    // Without files the card for the drawings is left out, heading included.
    const files = item.files ?? [];
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <InfoCard
          title={name}
          rows={[
            { label: '合格标准：', value: toStandardText(item).trim() },
            { label: '评判类型：', value: judgeType?.name },
            { label: '专业：', value: item.specialityName },
            { label: '构件类型：', value: elementTypes?.map(type => type.elementTypeName).join(',') },
            { label: '检查点数：', value: String(item.checkPointCount ?? '') },
            { label: '设计值：', value: TYPES[judgeType?.code]?.hasDesignValue ? '有' : '无' },
          ]}
        />
        <InfoCard title="标准说明：" rows={[]}>
          <Text style={styles.text}>{description}</Text>
        </InfoCard>
        {files.length > 0 && (
          <InfoCard title="示意图：" rows={[]}>
            <View style={styles.pictures}>
              <NetImagesView files={files} />
            </View>
          </InfoCard>
        )}
      </ScrollView>
    );
  };

  render() {
    return <Loaded fetchData={this.fetchItem} render={this.renderItem} missingText="暂无数据" />;
  }
}

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  text: { paddingBottom: 12, fontSize: 16, lineHeight: 25, color: AppTheme.textColor },
  pictures: { marginLeft: -5, paddingBottom: 8 },
});
