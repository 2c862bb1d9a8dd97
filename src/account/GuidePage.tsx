/*
 * Shows the introductory pictures side by side in a scroll view that moves one page at a time. The
 * last picture carries a start button, and a skip button stays above all of them. Both call
 * `leave`, which records the guide and opens the login.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StatusBar, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { columnSize } from '@/framework/column';

import { Icon, type IconName } from '@/ui/icons/icons';

/**
 * The order here is the order on screen, and the last entry gets the start button. The icon
 * doubles as the React key, so an icon must not occur twice.
 */
const PICTURES: { icon: IconName; text: string }[] = [
  { icon: 'icon_main_bottom_quality', text: '拍照记录质量问题' },
  { icon: 'icon_main_bottom_security', text: '随时巡查安全隐患' },
  { icon: 'icon_main_bottom_measure', text: '边量边判，现场出结果' },
  { icon: 'icon_tab_model', text: '在模型上找到每个构件' },
  { icon: 'icon_main_bottom_offline', text: '没有信号也能工作' },
];

/** What the app is for, in five pictures. */
export class GuidePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: '向导', headerShown: false };

  /**
   * The guide is recorded whether it was read to the end or skipped.
   */
  private leave = () => {
    storage.saveGuide();
    storage.gotoHomeMain(this.props.navigation, 'LoginPage');
  };

  render() {
    // Paging moves by the width of the scroll view, so each picture has to be as wide as that or
    // the pages would drift. At a width of 360, for example, the third picture starts at 720.
    const { width, height } = columnSize();
    return (
      <View style={styles.page}>
        <StatusBar barStyle="light-content" translucent={false} backgroundColor={AppTheme.primaryColor} />
        <ScrollView horizontal pagingEnabled bounces={false} showsHorizontalScrollIndicator={false}>
          {PICTURES.map(({ icon, text }, index) => (
            <View key={icon} style={[styles.picture, { width, height }]}>
              <Icon name={icon} size={120} color="#FFFFFF" />
              <Text style={styles.text}>{text}</Text>
              {index === PICTURES.length - 1 && (
                <Pressable role="button" style={styles.start} onPress={this.leave}>
                  <Text style={styles.startText}>立即体验</Text>
                </Pressable>
              )}
            </View>
          ))}
        </ScrollView>
        <Pressable role="button" style={styles.skip} hitSlop={12} onPress={this.leave}>
          <Text style={styles.skipText}>跳过</Text>
        </Pressable>
      </View>
    );
  }
}

/**
 * `start` is placed within its picture and slides along with it. `skip` is placed within the page,
 * outside the scroll view, and so keeps its corner while the pictures move.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.primaryColor },
  picture: { justifyContent: 'center', alignItems: 'center', gap: 28 },
  text: { fontSize: 20, lineHeight: 30, color: '#FFFFFF' },
  start: {
    position: 'absolute',
    bottom: 30,
    minWidth: 150,
    minHeight: 50,
    borderRadius: 25,
    backgroundColor: '#FFFFFF',
    justifyContent: 'center',
    alignItems: 'center',
  },
  startText: { fontSize: 18, color: AppTheme.primaryColor },
  skip: {
    position: 'absolute',
    top: 30,
    right: 10,
    minWidth: 50,
    minHeight: 25,
    borderRadius: 8,
    backgroundColor: 'rgba(17,24,33,0.35)',
    justifyContent: 'center',
    alignItems: 'center',
  },
  skipText: { fontSize: 12, color: '#FFFFFF' },
});
