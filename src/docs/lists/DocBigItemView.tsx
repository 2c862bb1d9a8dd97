/*
 * Draws one entry of a folder as a card with a picture and a footer for its name. The handlers it
 * receives decide what it offers: a press, a mark for selecting, a menu button. A file that is not
 * ready cannot be opened until DocFileIcon, which follows the conversion, reports through onUpdate
 * and so sets isReady.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { CONVERT_STATUS_SUCCESS } from '@/framework/constants';
import { DocFileIcon } from './DocFileIcon';
import { DocCheckBoxView, DocMoreView } from './DocListItemView';
import type { Entry } from './Entry';

/** A model, a drawing or a folder of them as a large picture. */
export class DocBigItemView extends Component<Entry, { isReady: boolean }> {
  /**
   * Read from the props once, when the card is mounted; after that onUpdate alone changes it. A
   * folder has nothing to convert and starts ready.
   */
  state = { isReady: this.props.item.folder || this.props.item.convertStatus === CONVERT_STATUS_SUCCESS };

  render() {
    const { item, selected = false, containerId, onPress, onSelect, onMore } = this.props;
    const { folder, name, fileId, versionIndex, convertStatus } = item;
    // A folder passes on no ids and no status, so the icon neither asks for a thumbnail nor draws
    // a conversion cover.
    const picture = folder
      ? { ext: 'folder' }
      : { ext: name, containerId, fileId, versionIndex, convertStatus };
    // While files are selected a press marks instead of opening, so even an unready file accepts
    // it. With a status of "converting", the card is disabled without onSelect and enabled with
    // it.
    const canOpen = !!onPress && (this.state.isReady || !!onSelect);
    return (
      <View style={styles.cell}>
        <Pressable
          role={canOpen ? 'button' : undefined}
          accessibilityLabel={name}
          disabled={!canOpen}
          style={({ pressed }) => [styles.card, pressed && styles.pressed]}
          onPress={onPress}
        >
          <DocFileIcon
            {...picture}
            size={56}
            style={styles.picture}
            onUpdate={() => this.setState({ isReady: true })}
          />
          {onSelect && (
            <View style={styles.veil}>
              <DocCheckBoxView name={name} selected={selected} onSelect={onSelect} color="#FFFFFF" />
            </View>
          )}
        </Pressable>
        <View style={styles.footer}>
          <Text style={styles.name} onPress={canOpen ? onPress : undefined}>
            {name}
          </Text>
          {onMore && <DocMoreView name={name} onMore={onMore} />}
        </View>
      </View>
    );
  }
}

/**
 * The veil fills the card and its hidden overflow clips both picture and veil to the rounded
 * corners.
 */
const styles = StyleSheet.create({
  cell: { width: '50%', paddingHorizontal: 8, paddingTop: 14 },
  card: {
    aspectRatio: 4 / 3,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
    boxShadow: '0px 1px 6px rgba(17,24,33,0.08)',
  },
  pressed: { opacity: 0.5 },
  picture: { flex: 1 },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'flex-end',
    backgroundColor: 'rgba(0,0,0,0.2)',
  },
  footer: {
    minHeight: AppTheme.touchSize,
    paddingTop: 6,
    paddingLeft: 4,
    flexDirection: 'row',
    alignItems: 'center',
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, color: AppTheme.textColor },
});
