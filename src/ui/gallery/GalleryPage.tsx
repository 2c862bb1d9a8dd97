/*
 * Shows a row of tabs and, below it, the set of sample widgets that belongs to the chosen one. A
 * tap stores the name of the tab in the state, and `render` calls the function listed under that
 * name.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '../bars/BarItems';
import { BimSearchBar } from '../bars/BimSearchBar';
import { buttonSamples } from './buttonSamples';
import { dialogSamples } from './dialogSamples';
import { formSamples } from './formSamples';
import { moduleSamples } from './moduleSamples';
import { rowSamples } from './rowSamples';
import { stateSamples } from './stateSamples';
import { tabSamples } from './tabSamples';

/**
 * The keys serve as tab titles too, in the order written here, so a further set needs just one
 * more entry. The values are functions, so only the set on show is built.
 */
const samples = {
  弹窗: dialogSamples,
  按钮: buttonSamples,
  行: rowSamples,
  表单: formSamples,
  标签: tabSamples,
  状态: stateSamples,
  图标: moduleSamples,
};

/**
 * Taken from the keys, so a name without samples does not compile.
 */
type Name = keyof typeof samples;

/** Every shared widget, to try it by hand and to look at it in a screenshot. */
export class GalleryPage extends Component<{ navigation: Navigation }, { shown: Name }> {
  static navigationOptions = ({ navigation }: { navigation: Navigation }) => ({
    title: '组件',
    headerLeft: () => <BarItems />,
    headerRight: () => <BimSearchBar navigation={navigation} />,
  });

  state: { shown: Name } = { shown: '弹窗' };

  componentDidMount() {
    // The dialog samples call `storage.pushNext` with null, having no navigation to give, so
    // `storage` gets the one of this page beforehand.
    storage.setRootNavigation(this.props.navigation);
  }

  /**
   * The samples are called as plain functions and not mounted as components, so a hook used
   * directly in one of them would fail in this class.
   */
  render() {
    const { shown } = this.state;
    return (
      <View style={styles.page}>
        <View style={styles.names}>
          {(Object.keys(samples) as Name[]).map(name => (
            <Pressable
              key={name}
              role="tab"
              style={styles.name}
              onPress={() => this.setState({ shown: name })}
            >
              <Text style={[styles.text, name === shown && styles.active]}>{name}</Text>
            </Pressable>
          ))}
        </View>
        <ScrollView contentContainerStyle={styles.samples}>{samples[shown]()}</ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  names: { flexDirection: 'row', backgroundColor: AppTheme.cardColor },
  name: { flex: 1, minHeight: AppTheme.touchSize, justifyContent: 'center', alignItems: 'center' },
  text: { fontSize: 15, color: AppTheme.secondTextColor },
  active: { fontWeight: 'bold', color: AppTheme.primaryColor },
  samples: { flexGrow: 1, paddingBottom: 32 },
});
