import { PureComponent, type ReactElement, type ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import type { RequestError } from '@/core/http';
import { isForUser } from '@/core/isForUser';
import { AppTheme } from '@/framework/AppTheme';
import { platform } from '@/platform/platform';
import { RefreshControl } from '@/platform/RefreshControl';
import { LoadingView } from '../states/LoadingView';
import { ModeSuggester } from '../states/ModeSuggester';
import { NoDataView } from '../states/NoDataView';

/** Few rows at first and around the window, so that thousands of them scroll smoothly. */
export const listTuning = {
  initialNumToRender: 8,
  maxToRenderPerBatch: 8,
  updateCellsBatchingPeriod: 30,
  windowSize: 7,
  onEndReachedThreshold: 1.5,
  removeClippedSubviews: platform.os === 'android',
};

export interface RowInfo<Row> {
  item: Row;
  index: number;
}

interface RowProps<Row> extends RowInfo<Row> {
  render(info: RowInfo<Row>): ReactNode;
  /** Another value draws the row again although its record is the same. */
  extraData?: unknown;
}

/** Draws a row again only when it changed: a list draws all its rows with every page that arrives. */
export class MemoRow<Row> extends PureComponent<RowProps<Row>> {
  render() {
    const { render, item, index } = this.props;
    return render({ item, index });
  }
}

interface LoadErrorProps {
  error?: Partial<RequestError> | null;
  text?: string;
  onPress?(): void;
}

export const lacksRight = (error: unknown): boolean =>
  (error as RequestError | null)?.response?.status === 403;

/** What an error says itself: a missing right, or a reason of this device. Others are described by what shows them. */
export const reasonOf = (error: unknown): string | undefined => {
  const { response, OffNetWork, message } = (error ?? {}) as Partial<RequestError>;
  const isOwn = !response && !OffNetWork && isForUser(message);
  return isOwn || lacksRight(error) ? message : undefined;
};

/** A failure that trying again may mend has a button for it; a refusal has none. */
export const LoadErrorView = ({ error, text = reasonOf(error) ?? '加载失败', onPress }: LoadErrorProps) =>
  error?.OffNetWork ? (
    <NoDataView type={NoDataView.TYPE_NETWORK_ERROR} onPress={onPress} />
  ) : (
    <NoDataView text={text} onRefresh={lacksRight(error) ? undefined : onPress} />
  );

interface ListState {
  isLoading?: boolean;
  error?: RequestError | boolean | null;
  onRetry?(): void;
}

/** What stands in for a list that has not been loaded, or nothing. */
export const renderInstead = ({ isLoading, error, onRetry }: ListState): ReactElement | null => {
  if (error) return <LoadErrorView error={error === true ? null : error} onPress={onRetry} />;
  return isLoading ? <LoadingView /> : null;
};

export const makeRefreshControl = (refreshing: boolean, onRefresh?: () => void) =>
  onRefresh && <RefreshControl refreshing={refreshing} onRefresh={onRefresh} color={AppTheme.primaryColor} />;

export const LoadingMore = () => (
  <View style={styles.more}>
    <ActivityIndicator color={AppTheme.primaryColor} accessibilityLabel="加载中" />
  </View>
);

/** Under or above rows that are still there. */
export const RetryBar = ({ onPress, isKept }: { onPress(): void; isKept?(): Promise<boolean> }) => (
  <Pressable role="button" style={styles.more} onPress={onPress}>
    <ModeSuggester onRetry={onPress} isKept={isKept} />
    <Text style={styles.retry}>加载失败，点击重试</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  more: { minHeight: AppTheme.rowHeight, justifyContent: 'center', alignItems: 'center' },
  retry: { fontSize: 14, color: AppTheme.primaryColor },
});
