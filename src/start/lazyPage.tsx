import { createElement, Suspense, use } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import type { Page } from '@/core/storage';

/**
 * Stands for a page whose code runs only when the page, or its title, is first needed. `load` gives a promise while
 * that code is still on its way.
 */
export const lazyPage = (load: () => Page | Promise<Page>): Page => {
  let page: Page | Promise<Page> | undefined;
  const open = () => {
    if (!page) {
      page = load();
      if (page instanceof Promise) page.then(loaded => (page = loaded));
    }
    return page;
  };
  const showContent = (props: object) => {
    const opened = open();
    return createElement(opened instanceof Promise ? use(opened) : opened, props);
  };
  const show = (props: object) => (
    <Suspense fallback={<ActivityIndicator style={styles.busy} accessibilityLabel="加载中" />}>
      {createElement(showContent, props)}
    </Suspense>
  );
  return Object.defineProperty(show, 'navigationOptions', {
    get: () => {
      const opened = open();
      return opened instanceof Promise
        ? { title: '' }
        : (opened as { navigationOptions?: object }).navigationOptions;
    },
  });
};

const styles = StyleSheet.create({ busy: { flex: 1 } });
