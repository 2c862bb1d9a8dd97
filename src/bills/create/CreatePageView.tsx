import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { KeptInput } from '@/forms/KeptInput';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { DescriptionInput } from '@/ui/inputs/DescriptionInput';
import { CreateForm } from './CreateForm';
import type { CreateKind } from './CreateKind';
import type { PageState } from './createState';
import type { CreateParams, Draft } from './Draft';
import { StepView } from './StepView';
import { isPlaced } from './selection';

interface Props {
  kind: CreateKind;
  navigation: Navigation;
  route: { name: string; params?: CreateParams };
  inspectionInfo: Draft;
  pageState: PageState;
  fetchCreateInfo(params?: CreateParams, keptInput?: Draft): void;
  patchCreateInfo(fields: Draft): void;
  reset(): void;
}

const openInput = ({ kind, route }: Props) => {
  const { item, ...preset } = route.params ?? {};
  const kept = new KeptInput<Draft>(kind.name, item?.value?.id, preset);
  kept.isPlaced = isPlaced(preset);
  return kept;
};

let newestPage: CreatePageView | null = null;

/** The first step of a new bill, or of a stored one that is edited. */
export class CreatePageView extends Component<Props> {
  private counter = createRef<DescriptionInput>();
  private kept = openInput(this.props);

  componentDidMount() {
    newestPage = this;
    this.load();
  }

  componentDidUpdate({ pageState: before, inspectionInfo }: Props) {
    const { kind, inspectionInfo: bill } = this.props;
    // Once it is saved, a new bill is a draft in the list, and its user goes on with it from there.
    const isSaved = bill.id && bill.id !== inspectionInfo.id;
    if (isSaved && newestPage === this) this.kept.moveTo(kind.name, bill.id, {});
    const { loading, error } = this.props.pageState;
    // Only a form that can be filled in can promise to send the bill later.
    if (before.loading && !loading && !error && platform.os !== 'web') OfflineStateUtil.showOfflineAlert();
  }

  /** Not before: the form must stay as it is while its page slides away. By then a new one may have begun. */
  componentWillUnmount() {
    if (newestPage === this) this.props.reset();
  }

  private load = () => this.props.fetchCreateInfo(this.props.route.params, this.kept.input);

  render() {
    const { kind, navigation, inspectionInfo, pageState, patchCreateInfo } = this.props;
    return (
      <StepView pageState={pageState} onRetry={this.load}>
        <View style={styles.page}>
          <CreateForm
            kind={kind}
            navigation={navigation}
            inspectionInfo={inspectionInfo}
            patchCreateInfo={patchCreateInfo}
            keep={input => this.kept.keep(input)}
            keyboardChange={(...change) => this.counter.current?.keyboardChange(...change)}
            onContentChange={text => this.counter.current?.onContentChange(text)}
          />
          <DescriptionInput ref={this.counter} />
        </View>
      </StepView>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
