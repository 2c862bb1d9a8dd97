/*
 * Puts a tappable picture at the end of a `TextInputNormal` and hands its remaining props on to
 * that field. A tap merely calls `onImageClick`; another picture appears when the owner passes a
 * new `imageUrl`.
 */
import { Component, createRef } from 'react';
import { Image, Pressable, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type InputProps, TextInputNormal } from './TextInputNormal';

interface Props extends InputProps {
  /**
   * While it is empty the button keeps its size and can still be tapped.
   */
  imageUrl?: string | null;
  onImageClick?(): void;
}

/** A field with a picture at its end: the code to type, renewed by a tap. */
export class TextInputImage extends Component<Props> {
  private field = createRef<TextInputNormal>();

  /**
   * A ref to this component holds this instance, not the text field, so the focus is passed down.
   */
  focus() {
    this.field.current?.focus();
  }

  render() {
    const { imageUrl, onImageClick, ...props } = this.props;
    return (
      <TextInputNormal
        {...props}
        ref={this.field}
        end={
          <Pressable
            role="button"
            accessibilityLabel="换一张图片"
            style={styles.button}
            onPress={() => onImageClick?.()}
          >
            {!!imageUrl && <Image source={{ uri: imageUrl }} style={styles.image} resizeMode="contain" />}
          </Pressable>
        }
      />
    );
  }
}

const styles = StyleSheet.create({
  button: { width: 112, height: AppTheme.touchSize, paddingRight: 6, justifyContent: 'center' },
  image: { width: '100%', height: 36, borderRadius: 6 },
});
