/*
 * Fetches the list of works parts, shows it as radio rows in the panel beside the model and gives
 * the tapped part to a callback. `show` only mounts the view; the view fetches for itself once
 * mounted and turns the outcome into a single state. The choice isn't kept here: the marked row
 * comes from the prop given to `show`, so the caller has to remember it and pass it in again.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { AppTheme } from '@/framework/AppTheme';
import { getPartials } from '@/services/measurementService';
import { Icon } from '@/ui/icons/icons';
import { LoadingView } from '@/ui/states/LoadingView';
import { ModelPannel } from '../preview/ModelPannel';
import { PanelTitle } from '../trees/PanelTitle';

export interface WorkPart {
  id: Id;
  name: string;
}

interface Props {
  selectedPartial?: WorkPart;
  onPartialSelected(partial: WorkPart): void;
}

interface State {
  /**
   * Null while the answer is awaited, which shows the loading view. An empty array means that the
   * answer has come without parts, and then `message` says why.
   */
  partials: WorkPart[] | null;
  message: string;
}

class PartialPickerView extends Component<Props, State> {
  state: State = { partials: null, message: '' };
  /**
   * Stops an answer that comes after the panel was closed from being put into the state.
   */
  private isClosed = false;

  async componentDidMount() {
    const state = await this.fetchPartial();
    if (!this.isClosed) this.setState(state);
  }

  componentWillUnmount() {
    this.isClosed = true;
  }

  /**
   * Turns a rejected request into a state too, so `componentDidMount` needs no catch and the
   * loading view can't stay for ever.
   */
  private fetchPartial = async (): Promise<State> => {
    try {
      const partials = (await askTwice(getPartials))?.data ?? [];
      // No answer at all counts as an empty list: both give `[]` and the text that nothing was
      // found.
      return { partials, message: partials.length > 0 ? '' : '未获取到分部分项工程信息' };
    } catch {
      return { partials: [], message: '获取分部分项工程信息失败' };
    }
  };

  private choose(partial: WorkPart) {
    this.props.onPartialSelected(partial);
    ModelPannel.hideModelPannel();
  }

  private renderRow = (partial: WorkPart) => {
    const isSelected = isSameId(partial.id, this.props.selectedPartial?.id);
    return (
      <Pressable
        key={partial.id}
        role="radio"
        aria-checked={isSelected}
        style={styles.row}
        onPress={() => this.choose(partial)}
      >
        <Icon
          name={isSelected ? 'icon_model_blue_btn_selected' : 'icon_downloading_unselected_gray'}
          color={isSelected ? SELECTED_COLOR : undefined}
          size={20}
        />
        <Text style={[styles.name, isSelected && styles.selected]}>{partial.name}</Text>
        {isSelected && <Icon name="icon_choose_list_selected" color={SELECTED_COLOR} size={18} />}
      </Pressable>
    );
  };

  render() {
    const { partials, message } = this.state;
    return (
      <>
        <PanelTitle text="选择分部分项工程" />
        {!partials && <LoadingView type="simple" />}
        {message !== '' && <Text style={styles.message}>{message}</Text>}
        <ScrollView>{partials?.map(this.renderRow)}</ScrollView>
      </>
    );
  }
}

/** Asks in the panel beside the model for which part of the works results shall be shown. */
export const PartialPicker = {
  show(selectedPartial: WorkPart | undefined, onPartialSelected: (partial: WorkPart) => void): void {
    ModelPannel.showModelPannelByView(
      <PartialPickerView selectedPartial={selectedPartial} onPartialSelected={onPartialSelected} />,
    );
  },
};

/**
 * Has to stand above `styles`, which reads it while the module loads. The class further up reads
 * both only when it renders.
 */
const SELECTED_COLOR = '#00baf3';

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 21, color: '#000000' },
  selected: { color: SELECTED_COLOR },
  message: { marginTop: 48, fontSize: 15, textAlign: 'center', color: AppTheme.thirdTextColor },
});
