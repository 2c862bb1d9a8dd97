const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

// At any other change Android makes the page anew, and camera and album stay with the old one until the app ends.
const HANDLED = [
  'density',
  'fontScale',
  'fontWeightAdjustment',
  'locale',
  'layoutDirection',
  'colorMode',
  'navigation',
  'touchscreen',
];

module.exports = app =>
  withAndroidManifest(app, manifest => {
    const { $: page } = AndroidConfig.Manifest.getMainActivityOrThrow(manifest.modResults);
    page['android:configChanges'] = [page['android:configChanges'], ...HANDLED].join('|');
    return manifest;
  });
