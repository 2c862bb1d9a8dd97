import { Component, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface Props {
  pages: readonly { key: string; render(): ReactNode }[];
  active: number;
  style?: StyleProp<ViewStyle>;
}

/** The pages of a row of tabs. Each is made when it is first shown, and keeps its place from then on. */
export class KeptPages extends Component<Props> {
  private visited = new Set<string>();

  render() {
    const { pages, active, style } = this.props;
    return pages.map(({ key, render }, index) => {
      const isActive = index === active;
      if (isActive) this.visited.add(key);
      if (!this.visited.has(key)) return null;
      return (
        <View key={key} style={isActive ? [styles.page, style] : styles.hidden}>
          {render()}
        </View>
      );
    });
  }
}

const styles = StyleSheet.create({ page: { flex: 1 }, hidden: { display: 'none' } });
