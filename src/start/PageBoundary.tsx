import { Component, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ReactReduxContext, type ReactReduxContextValue } from 'react-redux';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { PAGE_FAILED } from '@/core/updateData';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { NoDataView } from '@/ui/states/NoDataView';

interface Props {
  /** Missing around the app as a whole, which has no other page to go to. */
  navigation?: Navigation;
  children: ReactNode;
}

/** Keeps a fault in one page from taking the whole app away. Forms bring their input back when they are tried again. */
export class PageBoundary extends Component<Props, { hasFailed: boolean }> {
  static contextType = ReactReduxContext;
  state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  componentDidCatch(error: unknown) {
    ConsoleUtil.report(error);
    (this.context as ReactReduxContextValue | null)?.store.dispatch({ type: PAGE_FAILED });
  }

  private goHome = () => storage.gotoHomePage(this.props.navigation);

  private retry = () => this.setState({ hasFailed: false });

  render() {
    const { navigation, children } = this.props;
    if (!this.state.hasFailed) return children;
    return (
      <View style={styles.page}>
        <NoDataView text="页面出现异常，已填写的内容仍会保留" />
        <ButtonRow>
          {navigation && storage.hasChoose() && (
            <ButtonView type="outline" text="返回首页" onClick={this.goHome} />
          )}
          <ButtonView text="重试" onClick={this.retry} />
        </ButtonRow>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, padding: AppTheme.pageMargin, backgroundColor: AppTheme.pageColor },
});
