/*
 * Shows a switch for each of four tools and keeps the choices in storage. The stored setting is
 * the only state: a switch writes to it, and a forced render reads it back.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from '@/ui/rows/KLVListRow';

/** The tools of the model's page, by its own names for them. */
const TOOLS = [
  ['home', '全景'],
  ['pan', '平移'],
  ['measure', '测量'],
  ['tree', '模型树'],
];

/**
 * A tool that has no entry counts as shown. With `{ pan: false }` only that switch is off, and the
 * other three are on.
 */
type Setting = Record<string, boolean | undefined>;

/** Which tools stand below a model. */
export class ViewerMenuPage extends Component {
  static navigationOptions = { title: '模型工具栏' };

  private get setting(): Setting {
    return (storage.getModelPreviewSetting() as Setting | undefined) ?? {};
  }

  private setTool = (name: string, isShown: boolean) => {
    // Spreads the stored setting first, so the other tools keep their values.
    storage.saveModelPreviewSetting({ ...this.setting, [name]: isShown });
    // Storage doesn't make React render, and without this the switch would keep its old value.
    this.forceUpdate();
  };

  render() {
    return (
      <ScrollView style={styles.page}>
        <KLVListRow>
          {TOOLS.map(([name, title]) => (
            <KLVListRow.SwitchItem
              key={name}
              title={title}
              bottomSeparator="full"
              switchValue={this.setting[name] !== false}
              onValueChange={isShown => this.setTool(name, isShown)}
            />
          ))}
        </KLVListRow>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
