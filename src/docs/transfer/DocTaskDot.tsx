/*
 * Draws a dot that follows FileTask.isRunning. The state is read once at construction and again on
 * each 'transUpdate', so the dot is right at once, even if the queue started before it was
 * mounted.
 */
import { Component } from 'react';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { Badge } from '@/ui/states/Badge';

/** Shows while the queue is at work. */
export class DocTaskDot extends Component<object, { isRunning: boolean }> {
  state = { isRunning: FileTask.isRunning() };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', () =>
      this.setState({ isRunning: FileTask.isRunning() }),
    );
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  render() {
    // The flag becomes a count of 1 or 0 for the badge.
    return (
      <Badge isDot count={Number(this.state.isRunning)} style={{ backgroundColor: AppTheme.primaryColor }} />
    );
  }
}
