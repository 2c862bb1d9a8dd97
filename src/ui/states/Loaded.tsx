import { useIsFocused } from '@react-navigation/native';
import { Component, type ReactElement, type ReactNode } from 'react';
import type { RefreshControlProps } from 'react-native';
import { useSelector } from 'react-redux';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { Latest } from '@/core/Latest';
import type { UpdateDataState } from '@/core/updateData';
import { LoadErrorView, lacksRight, makeRefreshControl, RetryBar, reasonOf } from '../lists/listParts';
import { LoadingView } from './LoadingView';

/** Why there is nothing to show. */
interface Failure extends Pick<RequestError, 'OffNetWork'> {
  text?: string;
  canRetry?: boolean;
}

export type PullControl = ReactElement<RefreshControlProps>;

interface Props<Data> {
  /** Without data, as offline for what was never downloaded, the load has failed. */
  fetchData(): Promise<Data | null | undefined>;
  /** The second argument belongs into the page's own scroll view. */
  render(data: Data, refreshControl?: PullControl): ReactNode;
  /** What is known before the first load, and shown until it is done. */
  initial?: Data;
  onLoaded?(data: Data): void;
  describeFailure?(error: unknown): Promise<Failure>;
  /** Said when there is no data. */
  missingText?: string;
  /** Loads again after every write anywhere in the app; a form must not. */
  followsWrites?: boolean;
  /** Stands among other things and not for a whole page. */
  isPart?: boolean;
}

interface State<Data> {
  data?: Data | null;
  isLoading: boolean;
  failure: Failure | null;
}

const describe = async (error: unknown): Promise<Failure> => ({
  OffNetWork: (error as RequestError).OffNetWork,
  text: reasonOf(error),
  canRetry: !lacksRight(error),
});

interface Watch {
  /** Counts the writes of the whole app. */
  updateIndex: number;
  isFocused: boolean;
}

class LoadedView<Data> extends Component<Props<Data> & Watch, State<Data>> {
  state: State<Data> = { data: this.props.initial, isLoading: true, failure: null };
  private latest = new Latest();
  private loadedIndex = 0;

  componentDidMount() {
    this.load();
  }

  /** A page that is left or covered waits: what it shows may just have been deleted. */
  componentDidUpdate() {
    const { followsWrites = true, isFocused, updateIndex } = this.props;
    if (followsWrites && isFocused && updateIndex !== this.loadedIndex) this.load();
  }

  componentWillUnmount() {
    this.latest.end();
  }

  private load = async () => {
    const { fetchData, onLoaded, describeFailure = describe, missingText, updateIndex } = this.props;
    this.loadedIndex = updateIndex;
    const isWanted = this.latest.begin();
    this.setState({ isLoading: true, failure: null });
    try {
      const data = await fetchData();
      if (!isWanted()) return;
      this.setState({ data, isLoading: false, failure: data ? null : { text: missingText } });
      if (data) onLoaded?.(data);
    } catch (error) {
      const failure = await describeFailure(error as RequestError);
      if (!isWanted()) return;
      ConsoleUtil.reportFault(error);
      this.setState({ isLoading: false, failure });
    }
  };

  private renderFailure({ text, canRetry = true, OffNetWork }: Failure) {
    if (this.props.isPart || this.state.data) return <RetryBar onPress={this.load} />;
    return <LoadErrorView error={{ OffNetWork }} text={text} onPress={canRetry ? this.load : undefined} />;
  }

  render() {
    const { render, isPart } = this.props;
    const { data, isLoading, failure } = this.state;
    return (
      <>
        {failure && this.renderFailure(failure)}
        {data && render(data, makeRefreshControl(isLoading, this.load) as PullControl)}
        {!data && isLoading && <LoadingView type={isPart ? 'simple' : 'normal'} />}
      </>
    );
  }
}

/** Loads what a page, or a part of one, shows. What is there stays while it is loaded again. */
export const Loaded = <Data,>(props: Props<Data>) => {
  const updateIndex = useSelector((state: { updateData: UpdateDataState }) => state.updateData.updateIndex);
  return <LoadedView {...props} updateIndex={updateIndex} isFocused={useIsFocused()} />;
};
