/*
 * Lays out a header and a list of steps in one scrolling page and floats buttons over it that jump
 * to the next step or back to the top. Scrolling, layout and content size changes all end in
 * follow, which merges the new measure into the place, asks findNextStep for the target and
 * updates the state. The measures live in plain fields because they change far more often than
 * what is drawn. A press only scrolls; the buttons then change through the scroll events that this
 * causes.
 */
import { Component, createRef, type ReactElement, type ReactNode } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import type { PullControl } from '@/ui/states/Loaded';

/**
 * All in the same units as the layout: how far the page is scrolled, how much of it is visible,
 * and how long it is with the padding at its end.
 */
export interface Place {
  offset: number;
  height: number;
  contentHeight: number;
}

/** Room for the buttons under the last step. */
const ROOM = 96;
/**
 * A step whose top lies this little below the page's top counts as reached, so a scroll that stops
 * slightly short does not offer the same step again. With a step at 500 and the offset at 495, 500
 * is not above 503, so the one after it is chosen.
 */
const NEAR = 8;

/** The step below the one at the page's top; none when the last one is in view. */
export const findNextStep = (tops: number[], { offset, height, contentHeight }: Place): number | null => {
  // The padding at the end is not content, so it is taken off first: 1110 + 600 reaches 1800 - 96
  // = 1704, and there is no next step. Before anything is measured all three are 0, which gives
  // none as well.
  if (offset + height >= contentHeight - ROOM) return null;
  // At first the head and the first step are in view together.
  const next = tops.findIndex((top, index) => index > 0 && top > offset + NEAR);
  // The search also fails while the user is still reading through a last step that is taller than
  // the screen.
  return next < 0 ? null : next;
};

interface Props {
  refreshControl?: PullControl;
  header: ReactNode;
  steps: { key: string; element: ReactElement }[];
}

interface State {
  nextStep: number | null;
  isTop: boolean;
}

/** A long page of steps, with buttons that lead from one to the next and back to the top. */
export class ProcedureSteps extends Component<Props, State> {
  state: State = { nextStep: null, isTop: true };
  private page = createRef<ScrollView>();
  /**
   * Indexed like the steps and filled in as each is laid out. A gap compares as false in
   * findNextStep and is passed over. The button reads its target from here when pressed, so it
   * uses the latest layout.
   */
  private tops: number[] = [];
  private place: Place = { offset: 0, height: 0, contentHeight: 0 };

  private follow(change: Partial<Place>) {
    this.place = { ...this.place, ...change };
    // When the steps become fewer, the tops of the removed ones stay in the array; the slice keeps
    // them from being offered.
    const nextStep = findNextStep(this.tops.slice(0, this.props.steps.length), this.place);
    const isTop = this.place.offset < (this.tops[0] ?? 0);
    // Several places come at once, while the state still is what it was before the first of them.
    this.setState(state =>
      nextStep === state.nextStep && isTop === state.isTop ? null : { nextStep, isTop },
    );
  }

  private onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    this.follow({ offset: nativeEvent.contentOffset.y });

  /**
   * Gives each step a handler that knows its index. The wrapper is a direct child of the scrolled
   * content, so its y can be compared with the scroll offset. The empty change recalculates with
   * the place as it was.
   */
  private onStepLayout = (index: number) => (event: LayoutChangeEvent) => {
    this.tops[index] = event.nativeEvent.layout.y;
    this.follow({});
  };

  private scrollTo = (y: number) => this.page.current?.scrollTo({ y, animated: true });

  render() {
    const { refreshControl, header, steps } = this.props;
    const { nextStep, isTop } = this.state;
    return (
      <View style={styles.page}>
        <ScrollView
          ref={this.page}
          bounces={false}
          refreshControl={refreshControl}
          scrollEventThrottle={32}
          contentContainerStyle={styles.content}
          onScroll={this.onScroll}
          onLayout={({ nativeEvent }) => this.follow({ height: nativeEvent.layout.height })}
          onContentSizeChange={(_width, contentHeight) => this.follow({ contentHeight })}
        >
          {header}
          {steps.map(({ key, element }, index) => (
            <View key={key} onLayout={this.onStepLayout(index)}>
              {element}
            </View>
          ))}
        </ScrollView>
        <View style={styles.buttons}>
          {nextStep !== null && (
            <Pressable
              role="button"
              accessibilityLabel="下一工序"
              style={styles.button}
              onPress={() => this.scrollTo(this.tops[nextStep])}
            >
              {isTop && <Text style={styles.text}>下一工序</Text>}
              <Icon name="icon_inspection_form_next" size={22} />
            </Pressable>
          )}
          {!isTop && (
            <Pressable
              role="button"
              accessibilityLabel="回到顶部"
              style={styles.button}
              onPress={() => this.scrollTo(0)}
            >
              <Icon name="icon_inspection_form_top" size={22} />
            </Pressable>
          )}
        </View>
      </View>
    );
  }
}

/**
 * At the end of a long page only the button to the top is left, reaching 24 + 48 = 72 up, which
 * fits into the 96 of padding.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: ROOM },
  buttons: { position: 'absolute', right: AppTheme.pageMargin, bottom: 24, alignItems: 'flex-end', gap: 10 },
  button: {
    minWidth: 48,
    height: 48,
    paddingHorizontal: 13,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 6,
    borderRadius: 24,
    backgroundColor: AppTheme.cardColor,
    boxShadow: '0px 3px 12px rgba(17,24,33,0.18)',
  },
  text: { fontSize: 15, color: AppTheme.primaryColor },
});
