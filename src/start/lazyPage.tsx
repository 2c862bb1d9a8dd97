import { createElement, Suspense, use } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import type { Page } from '@/core/storage';
import { PageBoundary } from './PageBoundary';

interface ContentProps {
  open(): Page | Promise<Page>;
  props: object;
}

const Content = ({ open, props }: ContentProps) => {
  const opened = open();
  return createElement(opened instanceof Promise ? use(opened) : opened, props);
};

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
  const show = (props: { navigation?: Navigation }) => (
    <PageBoundary navigation={props.navigation}>
      <Suspense fallback={<ActivityIndicator style={styles.busy} accessibilityLabel="加载中" />}>
        <Content open={open} props={props} />
      </Suspense>
    </PageBoundary>
  );
  return Object.defineProperties(show, {
    // The navigation library wants a component's name.
    name: { value: 'LazyPage' },
    navigationOptions: {
      get: () => {
        const opened = open();
        return opened instanceof Promise
          ? { title: '' }
          : (opened as { navigationOptions?: object }).navigationOptions;
      },
    },
  });
};

const styles = StyleSheet.create({ busy: { flex: 1 } });
