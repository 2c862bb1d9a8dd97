import { Component } from 'react';
import { SectionList, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { ElementType } from '@/api/measurement';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getElementTypeList } from '@/services/measurementService';
import { ChoiceRow } from '@/ui/ChoiceList';
import { LoadingView } from '@/ui/LoadingView';
import { LoadErrorView } from '@/ui/listParts';
import { groupRows, type Section } from '@/ui/paging';
import type { BasicInfo, MeasurementState } from '../measurementSlices';
import { filterMeaurementItems } from './measurementBasicInfoActions';

interface Props {
  navigation: Navigation;
  chosen: BasicInfo['selectedElementType'];
  filterMeaurementItems(type: BasicInfo['selectedElementType']): void;
}

interface State {
  sections: Section<ElementType>[] | null;
  message: string | null;
}

const specialtyOf = ({ fullName = '' }: ElementType) => fullName.split('_')[0];

/** The kinds of elements, by specialty; the items to be measured follow from the choice. */
class MeasurementElementTypeView extends Component<Props, State> {
  state: State = { sections: null, message: null };
  private hasLeft = false;

  componentDidMount() {
    this.load();
  }

  componentWillUnmount() {
    this.hasLeft = true;
  }

  private load = async () => {
    this.setState({ sections: null, message: null });
    const answer = await getElementTypeList(storage.loadProject()).catch(() => 'failed' as const);
    if (this.hasLeft) return;
    if (answer === 'failed') return this.setState({ message: '获取构件类型列表失败' });
    const types: ElementType[] = answer?.data ?? [];
    this.setState({
      sections: groupRows(types, specialtyOf),
      message: types.length > 0 ? null : '未获取到构件类型列表',
    });
  };

  private choose = (type: ElementType) => {
    const { navigation, chosen, filterMeaurementItems: filter } = this.props;
    // The chosen one is taken back by another tap.
    filter(type.elementTypeId === chosen?.elementTypeId ? undefined : type);
    storage.goBack(navigation);
  };

  private renderType = ({ item }: { item: ElementType }) => (
    <ChoiceRow
      text={item.name}
      isSelected={item.elementTypeId === this.props.chosen?.elementTypeId}
      onPress={() => this.choose(item)}
    />
  );

  render() {
    const { sections, message } = this.state;
    if (message) return <LoadErrorView text={message} onPress={this.load} />;
    if (!sections) return <LoadingView />;
    return (
      <SectionList
        sections={sections}
        stickySectionHeadersEnabled
        keyExtractor={({ id }) => String(id)}
        renderItem={this.renderType}
        renderSectionHeader={({ section }) => <Text style={styles.specialty}>{section.key}</Text>}
      />
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  chosen: measurementBasicInfo.basicInfo.selectedElementType,
});

export const MeasurementElementTypePage = Object.assign(
  connect(mapState, { filterMeaurementItems })(MeasurementElementTypeView),
  { navigationOptions: { title: '构件类型' } },
);

const styles = StyleSheet.create({
  specialty: {
    paddingTop: 14,
    paddingBottom: 8,
    paddingHorizontal: 16,
    fontSize: 14,
    color: AppTheme.secondTextColor,
    backgroundColor: AppTheme.pageColor,
  },
});
