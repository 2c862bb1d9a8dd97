/*
 * Reads the installed app's name and version from `expo-application` when the module loads.
 */
import { applicationName, nativeApplicationVersion } from 'expo-application';
import type { AppInfo } from './appInfo';

export const appInfo: AppInfo = { name: applicationName, version: nativeApplicationVersion };
