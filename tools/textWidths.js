const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

// React Native measures a text by the width of its letters. From version 15 on Android breaks lines by their ink, which
// can be wider, and the last letter would go.
module.exports = app =>
  withAndroidStyles(app, styles => {
    styles.modResults = AndroidConfig.Styles.assignStylesValue(styles.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: 'android:useBoundsForWidth',
      value: 'false',
      targetApi: '35',
    });
    return styles;
  });
