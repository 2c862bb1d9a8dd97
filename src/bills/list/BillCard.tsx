/*
 * Draws one bill of a list as a card with its time, state, picture and title, and below them a bar
 * of buttons. The card keeps no state: everything comes from the entry and its kind, and what the
 * user may do is worked out anew with each render. Taps go to `openBill`, buttons to `takeAction`,
 * which gets the whole props and with them the list's callbacks.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { CardTitle } from '@/ui/Card';
import { PictureView } from '@/ui/pictures/PictureView';
import { thumbnailName } from '@/ui/pictures/pictureSources';
import { StateMark } from '../StateMark';
import { CardButton } from './CardButton';
import { CardBar, CardFrame } from './CardFrame';
import { cardPictureSources } from './cardPictureSources';
import type { CardProps } from './ListKind';
import { openBill } from './openBill';
import { findRowActions, type RowAction } from './rowActions';
import { takeAction } from './takeAction';

/** A bill in a list, with the buttons for what the user may do next. */
export class BillCard extends Component<CardProps> {
  /**
   * An arrow field, since it is handed on as a bare callback to both the frame and the title.
   */
  private open = () => openBill(this.props.kind, this.props.entry);

  private act = (action: RowAction) => takeAction(this.props, action);

  /**
   * The bar appears for buttons, for a flag, or for both; with neither the card ends below its
   * title. A bill without an inspection type looks up the flag under ''.
   */
  private renderBar() {
    const { kind, entry } = this.props;
    const actions = findRowActions(kind, entry.value);
    const flag = kind.flags[entry.value.inspectionType ?? ''];
    if (actions.length === 0 && !flag) return null;
    return (
      <CardBar style={actions.length === 0 && styles.flagOnly}>
        {actions.map(action => (
          <CardButton key={action} action={action} onPress={this.act} />
        ))}
        {flag && <Text style={styles.flag}>{flag}</Text>}
      </CardBar>
    );
  }

  render() {
    const { kind, entry } = this.props;
    const { files, showTime, qcState, qcStateShow, stateColor } = entry.value;
    return (
      <CardFrame
        time={showTime}
        mark={<StateMark qcState={qcState} text={qcStateShow} color={stateColor} />}
        onPress={this.open}
      >
        <View style={styles.body}>
          <PictureView
            sources={cardPictureSources(files)}
            keptAs={files?.[0] && thumbnailName(files[0])}
            style={styles.picture}
          />
          <CardTitle numberOfLines={2} style={styles.description} onPress={this.open}>
            {kind.getTitle(entry.value)}
          </CardTitle>
        </View>
        {this.renderBar()}
      </CardFrame>
    );
  }
}

/**
 * The flag is positioned absolutely and adds no height to the bar. Without buttons `flagOnly` has
 * to make the room: the flag needs 16 + 2 × 4 = 24, which fits into 26.
 */
const styles = StyleSheet.create({
  body: { padding: 12, paddingTop: 8, flexDirection: 'row', gap: 12 },
  picture: { width: 68, height: 68, borderRadius: 8, backgroundColor: AppTheme.pageColor },
  description: { flex: 1, fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  flagOnly: { minHeight: 26, paddingVertical: 0, borderTopWidth: 0 },
  flag: {
    position: 'absolute',
    left: 0,
    bottom: 0,
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderTopRightRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 16,
    color: readable(AppTheme.primaryColor),
    backgroundColor: tint(AppTheme.primaryColor),
  },
});
