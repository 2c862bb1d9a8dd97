/*
 * Loads the hazard catalogue once and filters it on the device while the user types. It works in
 * two modes: as a plain list, where a row leads on to bills, creation or the standard, and as a
 * picker, where taps collect hazards in the state until the confirm button hands them to the
 * caller's callback. The mode comes from the route parameters, which are absent when the page is
 * embedded as a tab, so the plain list is the default.
 */
import { Component } from 'react';
import type { LurkingPerilItem } from '@/api/safety';
import { PointRow } from '@/bills/list/PointRow';
import type { RequestError } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { requireCached } from '@/services/basicData/NotCached';
import { isSafetyCreate } from '@/services/rights';
import { getSafetyLurkingPerilItems } from '@/services/safetyService';
import { BarItems } from '@/ui/bars/BarItems';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { MarkedText } from '@/ui/search/MarkedText';
import { SearchView } from '@/ui/search/SearchView';
import type { ChosenHazard } from '../safetyCreateData';
import { HazardPickerRow } from './HazardPickerRow';
import { searchHazards } from './searchHazards';

interface Props {
  navigation: Navigation;
  route?: {
    params?: {
      /** The page hands back what is chosen, instead of leading on. */
      isSelectPage?: boolean;
      /**
       * Read once as the starting choice; the page then works on its own state and leaves the
       * caller's array as it is.
       */
      selectedList?: ChosenHazard[];
      /**
       * Gets the full new choice, which replaces the old one, and is called before the page goes
       * back.
       */
      callback?(hazards: ChosenHazard[]): void;
    };
  };
}

interface State {
  hazards: LurkingPerilItem[];
  chosen: ChosenHazard[];
  keyword: string;
  isLoading: boolean;
  error: RequestError | null;
}

/** The tenant's catalogue of hazards. */
export class SafetyPointListPage extends Component<Props, State> {
  static navigationOptions = { title: '隐患项目' };

  /**
   * The initialiser can read this.params because the getter sits on the prototype and React's
   * constructor has set the props by then.
   */
  state: State = {
    hazards: [],
    chosen: this.params.selectedList ?? [],
    keyword: '',
    isLoading: true,
    error: null,
  };

  componentDidMount() {
    // The header belongs to the screen, so it is touched just in picker mode; as an embedded tab
    // the list leaves it alone.
    if (this.params.isSelectPage) this.showConfirm();
    this.load();
  }

  private get params() {
    return this.props.route?.params ?? {};
  }

  private showConfirm() {
    this.props.navigation.setOptions({
      // Set once at mounting. The button still hands over the latest choice, since confirm reads
      // the state when it is pressed.
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="确定" onPress={this.confirm} />
        </BarItems>
      ),
    });
  }

  private confirm = () => {
    const { callback } = this.params;
    // Without a callback the button does nothing, and the page stays open.
    if (!callback) return;
    callback(this.state.chosen);
    storage.goBack(this.props.navigation);
  };

  /**
   * Runs at mounting and on a pull to refresh. Clearing the error first removes an old message
   * during the new attempt; a failure leaves the hazards already loaded in the state.
   */
  private load = async () => {
    this.setState({ isLoading: true, error: null });
    try {
      // Inside the try, so that an error thrown by the request or by the check ends up as the
      // list's error. An answer without data counts as an empty catalogue.
      const answer = requireCached(await getSafetyLurkingPerilItems());
      this.setState({ hazards: answer?.data ?? [], isLoading: false });
    } catch (error) {
      this.setState({ error: error as RequestError, isLoading: false });
    }
  };

  /**
   * Toggles by comparing lengths. With 1 and 2 chosen, a tap on 2 leaves one other, fewer than
   * two, so 2 is dropped; a tap on 3 leaves both, so 3 is appended. The updater form keeps quick
   * taps from overwriting one another.
   */
  private flip = ({ id, name }: LurkingPerilItem) =>
    this.setState(({ chosen }) => {
      const others = chosen.filter(known => !isSameId(known.id, id));
      return { chosen: others.length < chosen.length ? others : [...chosen, { id, name }] };
    });

  private renderRow = ({ item }: RowInfo<LurkingPerilItem>) => {
    const { chosen, keyword } = this.state;
    // Returns a handler instead of navigating at once, and copies the parameters so that the
    // catalogue entry itself is not passed on.
    const open = (page: RouteName, params: object) => () =>
      storage.pushNext(this.props.navigation, page, { ...params });
    const shared = {
      name: <MarkedText text={item.name} keyword={keyword} />,
      standardsLabel: `${item.name}安全标准`,
      onStandards: open('SafetyStandardsPage', item),
    };
    if (this.params.isSelectPage) {
      // Compared by id through isSameId, as in flip, so that the tick and the toggle agree on what
      // is chosen.
      const isChosen = chosen.some(({ id }) => isSameId(id, item.id));
      return <HazardPickerRow {...shared} isChosen={isChosen} onPress={() => this.flip(item)} />;
    }
    return (
      <PointRow
        {...shared}
        createLabel={`新建${item.name}安全隐患单`}
        canCreate={isSafetyCreate()}
        onPress={open('SafetyMainPage', { lurkingPerilItem: item })}
        onCreate={open('SafetyCreatePage', { lurkingPerilItems: [item] })}
      />
    );
  };

  /**
   * The filter runs anew on each render and touches neither the loaded list nor the choice: a
   * hazard ticked before a search stays chosen while the keyword hides it. The choice and keyword
   * go into extraData because rows depend on them even when the data does not change.
   */
  render() {
    const { hazards, chosen, keyword, isLoading, error } = this.state;
    return (
      <PagedFlatListView<LurkingPerilItem>
        dataArray={searchHazards(hazards, keyword)}
        extraData={[chosen, keyword]}
        isLoading={isLoading}
        error={error}
        onRefreshing={this.load}
        renderListHeader={() => (
          <SearchView
            placeholder="隐患编码/名称/类型"
            maxLength={20}
            onChangeText={text => this.setState({ keyword: text })}
          />
        )}
        renderKeyExtractor={({ id }) => String(id)}
        renderItemView={this.renderRow}
      />
    );
  }
}
