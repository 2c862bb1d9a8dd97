/*
 * Loads one unit afresh and lists its members in sections, with a search above them. The unit from
 * the route serves for the title and its id; the people come from the request, so the list isn't
 * tied to the copy the page was opened with. Typed text waits in `typed` until `search` copies it
 * into the state, and only then are the members filtered again. Rows lead to the details, the
 * bar's button to the form for a new member.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { CoperationCorp, CoperationRole } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import type { ProjectDetail } from '@/services/projectBasics';
import { QuickSelectListView } from '@/ui/lists/QuickSelectListView';
import { SearchView } from '@/ui/search/SearchView';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { addItem } from '../bars';
import { MEMBER_ROW_HEIGHT, MemberRow } from './MemberRow';
import { fetchUnits, searchCorpMembers } from './members';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail; selectedCorp: CoperationCorp } };
}

/**
 * Used for the list's `sectionHeight` and for the style of the letter. The two must agree, or
 * positions reckoned from it are off by the difference at every section.
 */
const LETTER_HEIGHT = 32;

/** The members of one unit, by the first letter of their names. */
export class MemberListPage extends Component<Props, { keyword: string }> {
  /**
   * Taken from the route, so the title is there before the unit has loaded.
   */
  static navigationOptions = ({ route }: Props) => ({ title: route.params.selectedCorp.coperationName });

  state = { keyword: '' };
  /**
   * Kept out of the state, so typing doesn't render the list again.
   */
  private typed = '';

  componentDidMount() {
    const { navigation, route } = this.props;
    // Hands on both the project and the unit, which are just the params the form for a new member
    // expects.
    const add = () => storage.pushNext(navigation, 'MemberAddPage', { ...route.params });
    navigation.setOptions({ headerRight: addItem('添加项目成员', add) });
  }

  private fetchData = async () => {
    const { projectInfo, selectedCorp } = this.props.route.params;
    // Ends in undefined if the unit is no longer in the project.
    return (await fetchUnits(projectInfo))?.find(({ id }) => id === selectedCorp.id);
  };

  private onChangeText = (text: string) => {
    this.typed = text;
    // Emptying the field searches at once, so the filter is lifted without another tap. `typed`
    // has to be set before this, because `search` reads it.
    if (!text) this.search();
  };

  private search = () => this.setState({ keyword: this.typed });

  private renderMembers = (corp: CoperationCorp) => {
    const { navigation, route } = this.props;
    const { projectInfo } = route.params;
    // A unit without people gets this text and no search field. A search without a match is
    // another case: the field stays, so that the keyword can be changed.
    if (!corp.coperationRoles?.length) return <NoDataView text="暂无人员，请创建" />;
    // The search works on a list of units and returns pairs, so the one unit is wrapped in a list
    // and the members are taken out again.
    const found = searchCorpMembers(this.state.keyword, [corp]).map(({ member }) => member);
    return (
      <View style={styles.page}>
        <SearchView
          placeholder="账号/手机/人员名称"
          onSearch={this.search}
          onChangeText={this.onChangeText}
        />
        {found.length === 0 && <Text style={styles.nothing}>未搜索到相关结果</Text>}
        <QuickSelectListView<CoperationRole>
          data={found}
          getSectionKey={({ name }) => name}
          rowHeight={MEMBER_ROW_HEIGHT}
          sectionHeight={LETTER_HEIGHT}
          keyExtractor={({ id }) => String(id)}
          renderSectionHeader={({ section }) => <Text style={styles.letter}>{section.key}</Text>}
          renderItem={({ item: member }) => (
            <MemberRow
              member={member}
              onPress={() => storage.pushNext(navigation, 'MemberDetailPage', { projectInfo, corp, member })}
            />
          )}
        />
      </View>
    );
  };

  render() {
    return <Loaded fetchData={this.fetchData} render={this.renderMembers} />;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  letter: {
    height: LETTER_HEIGHT,
    paddingHorizontal: AppTheme.pageMargin + 4,
    fontSize: 14,
    lineHeight: LETTER_HEIGHT,
    color: AppTheme.secondTextColor,
  },
  nothing: { marginTop: 48, fontSize: 15, color: AppTheme.thirdTextColor, textAlign: 'center' },
});
