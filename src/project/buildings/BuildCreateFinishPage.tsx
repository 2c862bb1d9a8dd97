/*
 * Tells that a building was created and offers two ways on. The button puts the page for creating
 * floors in this page's place; the bar item and the link below both run finish, which pops two
 * pages. Nothing is loaded or saved here: the building comes with the route and is handed on.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';
import { textItem } from '../bars';
import type { BuildingParams } from './buildings';

interface Props {
  navigation: Navigation;
  route: { params: BuildingParams };
}

/** A new building has no floors yet. */
export class BuildCreateFinishPage extends Component<Props> {
  /**
   * With the swipe back off, the bar item and the two buttons are the page's own ways out.
   */
  static navigationOptions = { title: '创建楼栋', gestureEnabled: false };

  componentDidMount() {
    // Takes the place of the usual back button; set after mounting because it needs this
    // instance's finish.
    this.props.navigation.setOptions({ headerLeft: textItem('完成', this.finish) });
  }

  /** Past the list of buildings. */
  private finish = () => storage.pop(this.props.navigation, 2);

  private createFloors = () => {
    const { navigation, route } = this.props;
    // The route's params carry projectInfo and item on. With isNew, FloorNumPage opens the floor
    // list after saving instead of just closing.
    storage.replaceNext(navigation, 'FloorNumPage', { ...route.params, isNew: true });
  };

  render() {
    return (
      <View style={styles.page}>
        <Icon name="icon_doc_checked" size={72} color={AppTheme.closedColor} />
        <Text style={styles.title}>楼栋创建成功</Text>
        <Text style={styles.text}>最后请为当前楼栋完善楼层信息</Text>
        <ButtonView text="快速创建楼层" style={styles.button} onClick={this.createFloors} />
        <Pressable role="button" style={styles.link} onPress={this.finish}>
          <Text style={styles.linkText}>稍后再创建</Text>
        </Pressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 72, paddingHorizontal: 24, alignItems: 'center' },
  title: { marginTop: 16, fontSize: 18, fontWeight: 'bold', color: AppTheme.textColor },
  text: { marginTop: 8, marginBottom: 36, fontSize: 15, color: AppTheme.secondTextColor },
  button: { alignSelf: 'stretch' },
  link: { minHeight: AppTheme.touchSize, marginTop: 8, justifyContent: 'center' },
  linkText: { fontSize: 15, color: AppTheme.primaryColor },
});
