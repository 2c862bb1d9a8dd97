/*
 * Draws one row of a form in one of several kinds. `Field` reads `showType` and hands all its
 * props to the component for that kind; these share `Row` for the press, `Title` for the label and
 * `Value` for text or elements. Nothing here keeps state: taps and typed text go straight to the
 * caller's handlers, and only the pictures open a page by themselves. Two inputs hang on the
 * exported component for use on their own.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';
import { ClearableInput, type ClearableInputProps } from '../inputs/ClearableInput';
import { NumericTextInput } from '../inputs/NumericTextInput';
import { PictureView } from '../pictures/PictureView';
import { type PictureFile, thumbnailSources, toMedium } from '../pictures/pictureSources';
import { SeparatorView } from './SeparatorView';

interface Props {
  /** Without one of these the row shows a title and its value. */
  showType?: 'headerInfo' | 'info' | 'link' | 'line' | 'image' | 'images' | 'input';
  leftTitle?: ReactNode;
  leftTitleColor?: string;
  content?: ReactNode;
  onClick?(): void;
  onChangeText?(text: string): void;
  url?: PictureFile;
  urls?: PictureFile[];
  titleWidth?: number;
}

/** Texts are drawn as such; elements as they are. */
const Value = ({ content, style }: { content?: ReactNode; style?: object }) =>
  typeof content === 'object' ? content : <Text style={[styles.value, style]}>{content}</Text>;

/**
 * The width is a minimum: values line up under each other while the titles fit into 85 points, and
 * a longer title pushes its own value along. A null title draws nothing but still keeps that room.
 */
const Title = ({ leftTitle, leftTitleColor, titleWidth = 85 }: Props) => (
  <View style={{ minWidth: titleWidth }}>
    <Value content={leftTitle} style={{ color: leftTitleColor ?? AppTheme.textColor }} />
  </View>
);

const Arrow = () => <Icon name="icon_arrow_right_gray" size={16} />;

/**
 * Without a handler the row is disabled and has no button role. The handler is called without the
 * press event, so callers can pass functions with optional parameters.
 */
const Row = ({ onClick, children }: { onClick?(): void; children: ReactNode }) => (
  <Pressable role={onClick && 'button'} disabled={!onClick} style={styles.row} onPress={() => onClick?.()}>
    {children}
  </Pressable>
);

/**
 * Uses `Value` directly instead of `Title`, so `titleWidth` has no effect in this kind.
 */
const HeaderInfo = ({ leftTitle, leftTitleColor = AppTheme.textColor, content, onClick }: Props) => (
  <Row onClick={onClick}>
    <View style={styles.mark} />
    <Value content={leftTitle} style={[styles.header, { color: leftTitleColor }]} />
    <View style={styles.fill}>
      <Value content={content} />
    </View>
    {onClick && <Arrow />}
  </Row>
);

/**
 * The caller's title colour counts only where the row can be pressed; otherwise undefined is
 * passed on and `Title` falls back to the normal text colour.
 */
const Info = ({ leftTitleColor, content, onClick, ...title }: Props) => (
  <Row onClick={onClick}>
    <Title {...title} leftTitleColor={onClick && leftTitleColor} />
    <View style={styles.fill}>
      <Value content={content} />
    </View>
    {onClick && <Arrow />}
  </Row>
);

/**
 * The underlined value marks the link, so there is no arrow, and the title keeps its colour even
 * without a handler.
 */
const Link = ({ content, onClick, ...title }: Props) => (
  <Row onClick={onClick}>
    <Title {...title} />
    <View style={styles.fill}>
      <Value content={content} style={styles.link} />
    </View>
  </Row>
);

/**
 * A tap hands over the whole list with the index of the tapped picture. All files are mapped, even
 * those without a source, so that the index means the same place in both lists. A file with
 * neither `url` nor `objectId` keeps its place but cannot be pressed. Labels count from 1: index 0
 * is read out as 查看图片1.
 */
const Pictures = ({ files, isLarge }: { files: PictureFile[]; isLarge?: boolean }) => (
  <View style={[styles.row, styles.pictures]}>
    {files.map((file, index) => (
      <Pressable
        key={file.objectId ?? file.url}
        role="button"
        accessibilityLabel={`查看图片${index + 1}`}
        disabled={!file.url && !file.objectId}
        onPress={() => storage.pushNext(null, 'BigImageViewPage', { media: files.map(toMedium), index })}
      >
        <PictureView
          sources={thumbnailSources(file)}
          style={[styles.picture, isLarge && styles.largePicture]}
        />
      </Pressable>
    ))}
  </View>
);

/**
 * An input can hold only text: elements and null, whose typeof is 'object' too, become an empty
 * string, as does undefined. A number 0 becomes '0' and is not lost.
 */
const asText = (content: ReactNode) => (typeof content === 'object' ? '' : String(content ?? ''));

/**
 * With `onClick` the value is picked by way of the arrow button. `onChangeText` is then overridden
 * after the spread, so the caller's handler never hears of typing in this kind.
 */
const Input = ({ onClick, content, ...props }: Props) => {
  if (!onClick) return <ClearableInput {...props} content={asText(content)} clearsOnFocus />;
  return (
    <View style={styles.withArrow}>
      <View style={styles.fill}>
        <ClearableInput {...props} content={asText(content)} onChangeText={undefined} />
      </View>
      <Pressable role="button" accessibilityLabel="选择" style={styles.arrow} onPress={onClick}>
        <Arrow />
      </Pressable>
    </View>
  );
};

/** One labelled row of a simple form, in the kind that `showType` names. */
const Field = (props: Props) => {
  // Missing data still gives a row: 'image' without `url` draws one empty file that cannot be
  // pressed, and 'images' without `urls` draws a row with no pictures. The default drops
  // `onClick`, and with it the arrow and the title colour, even if the caller gave them.
  switch (props.showType) {
    case 'headerInfo':
      return <HeaderInfo {...props} />;
    case 'info':
      return <Info {...props} />;
    case 'link':
      return <Link {...props} />;
    case 'line':
      return <SeparatorView type="indent" />;
    case 'image':
      return <Pictures files={[props.url ?? {}]} isLarge />;
    case 'images':
      return <Pictures files={props.urls ?? []} />;
    case 'input':
      return <Input {...props} />;
    default:
      return <Info {...props} onClick={undefined} />;
  }
};

/**
 * `clearsOnFocus` stands after the spread, so a caller cannot turn it off.
 */
const EquipmentInfoItemTextInput = (props: ClearableInputProps) => (
  <ClearableInput {...props} clearsOnFocus />
);

/**
 * Object.assign puts the inputs on the function `Field` itself, so one import serves both as
 * `<FormFieldKit>` and as `<FormFieldKit.NumericTextInput>`.
 */
export const FormFieldKit = Object.assign(Field, { EquipmentInfoItemTextInput, NumericTextInput });

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: AppTheme.pageMargin,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    backgroundColor: AppTheme.cardColor,
  },
  fill: { flex: 1 },
  value: { fontSize: 16, lineHeight: 23, color: AppTheme.secondTextColor },
  header: { fontWeight: 'bold' },
  mark: { width: 4, height: 16, borderRadius: 2, backgroundColor: AppTheme.labelTextActionColor },
  link: { color: AppTheme.labelTextActionColor, textDecorationLine: 'underline' },
  pictures: { flexWrap: 'wrap' },
  picture: { width: 68, height: 68, borderRadius: 8, backgroundColor: AppTheme.pageColor },
  largePicture: { width: 120, height: 120 },
  withArrow: { flexDirection: 'row', alignItems: 'center', backgroundColor: AppTheme.cardColor },
  arrow: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
});
