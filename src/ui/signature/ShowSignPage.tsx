/*
 * Shows a handwritten signature as an image on a page held in portrait. The image comes through
 * the route param `data`, which goes straight to `Image` as its uri.
 */
import { Component } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { orientation } from '@/platform/orientation';

interface Props {
  route: { params: { data: string } };
}

export class ShowSignPage extends Component<Props> {
  static navigationOptions = { title: '手写签名展示' };

  constructor(props: Props) {
    super(props);
    orientation.lockToPortrait?.();
  }

  render() {
    return (
      <View style={styles.page}>
        <Image
          source={{ uri: this.props.route.params.data }}
          resizeMode="contain"
          style={styles.picture}
          accessibilityLabel="手写签名"
        />
      </View>
    );
  }
}

/**
 * The picture has a fixed height of 200, and `contain` fits the whole signature inside it without
 * cropping.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  picture: { width: '100%', height: 200, backgroundColor: AppTheme.cardColor },
});
