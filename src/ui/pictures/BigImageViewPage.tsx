/*
 * Shows a list of pictures on a black page, under a header with the position and, if allowed, a
 * delete button. The page holds its own copy of the list and the index; a swipe comes back from
 * the viewer through `onChange`, and the new state goes down to viewer and header alike. A
 * deletion goes to the caller first and then to the copy, by the same index, so both lists must
 * keep the same order.
 */
import { Component } from 'react';
import { StatusBar, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { callOnceInInterval } from '@/core/callOnceInInterval';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';
import type { IconName } from '../icons/icons';
import { BigImageViewer } from './BigImageViewer';
import type { Medium } from './pictureSources';

export interface BigImageParams {
  media: Medium[];
  index?: number;
  /** The pictures can be deleted: from the caller's list, through `deleteImage`. */
  isEdit?: boolean;
  /**
   * The index counts in the list as earlier deletions have left it, so the caller has to remove
   * the picture from its own list at once.
   */
  deleteImage?(index: number): void;
}

interface Props {
  navigation: Navigation;
  route: { params: BigImageParams };
}

interface HeaderProps {
  total: number;
  currentShowIndex: number;
  isEdit?: boolean;
  goBack(): void;
  onDelete(): void;
}

const HeaderButton = ({ name, label, onPress }: { name: IconName; label: string; onPress(): void }) => (
  <IconButton icon={name} color="#FFFFFF" label={label} style={styles.button} onPress={onPress} />
);

/**
 * An empty box of the button's size stands in when nothing can be deleted, which keeps the
 * position in the middle.
 */
const BigImageHeader = ({ total, currentShowIndex, isEdit, goBack, onDelete }: HeaderProps) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => (
      <View style={[styles.header, { paddingTop: insets?.top ?? 0 }]}>
        <HeaderButton name="icon_back_white" label="返回" onPress={goBack} />
        <Text style={styles.position}>{total > 0 ? `${currentShowIndex + 1}/${total}` : ''}</Text>
        {isEdit ? (
          <HeaderButton name="icon_bottom_delete" label="删除" onPress={onDelete} />
        ) : (
          <View style={styles.button} />
        )}
      </View>
    )}
  </SafeAreaInsetsContext.Consumer>
);

/** A record's pictures on the whole screen. */
export class BigImageViewPage extends Component<Props, { media: Medium[]; index: number }> {
  /**
   * The back gesture is off because sideways swipes belong to the pictures.
   */
  static navigationOptions = {
    headerShown: false,
    title: '大图预览',
    gestureEnabled: false,
    cardStyle: { flex: 1, backgroundColor: '#000000' },
  };

  /**
   * Each picture keeps its first position as key. If keys followed the position, c would take over
   * the key of a deleted b, and with it b's view and size in the viewer.
   */
  state = {
    media: this.props.route.params.media.map((medium, key) => ({ ...medium, key })),
    index: this.props.route.params.index ?? 0,
  };

  private goBack = () => storage.goBack(this.props.navigation);

  /**
   * A hasty second tap would delete the neighbour that has just moved in.
   */
  private onDelete = () => callOnceInInterval(this.deleteShown);

  private deleteShown = () => {
    const { media, index } = this.state;
    this.props.route.params.deleteImage?.(index);
    // The last picture is gone, so there is nothing left to show. Otherwise the one before comes
    // up: deleting 2/3 leads to 1/2, while at index 0 the next one moves in.
    if (media.length <= 1) return this.goBack();
    this.setState({
      media: media.filter((_, position) => position !== index),
      index: Math.max(0, index - 1),
    });
  };

  render() {
    const { media, index } = this.state;
    return (
      <View style={styles.page}>
        <StatusBar barStyle="light-content" />
        <BigImageViewer
          media={media}
          index={index}
          onClick={this.goBack}
          onChange={next => this.setState({ index: next })}
        />
        <BigImageHeader
          total={media.length}
          currentShowIndex={index}
          isEdit={this.props.route.params.isEdit}
          goBack={this.goBack}
          onDelete={this.onDelete}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#000000' },
  header: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  button: {
    width: AppTheme.touchSize + 4,
    height: AppTheme.touchSize + 4,
    justifyContent: 'center',
    alignItems: 'center',
  },
  position: { fontSize: 16, color: '#FFFFFF' },
});
