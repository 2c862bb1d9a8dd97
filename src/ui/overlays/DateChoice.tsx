import DatePickerView from '@ant-design/react-native/lib/date-picker-view';
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { SheetHeader } from './SheetHeader';

export type DateMode = 'year' | 'month' | 'date' | 'hour' | 'minute';

interface Props {
  value: Date;
  title?: string;
  mode?: DateMode;
  minDate?: Date;
  maxDate?: Date;
  onCancel(): void;
  onOk(date: Date): void;
}

// The picker ends in 2030 unless told otherwise.
const EARLIEST = new Date(2000, 0, 1);
const LATEST = new Date(2099, 11, 31);

export class DateChoice extends Component<Props, { date: Date }> {
  state = { date: this.props.value };

  render() {
    const { title, mode = 'date', minDate = EARLIEST, maxDate = LATEST, onCancel, onOk } = this.props;
    return (
      <>
        <SheetHeader title={title} onCancel={onCancel} onOk={() => onOk(this.state.date)} />
        <View style={styles.picker}>
          <DatePickerView
            value={this.state.date}
            precision={mode === 'date' ? 'day' : mode}
            minDate={minDate}
            maxDate={maxDate}
            onChange={date => this.setState({ date })}
          />
        </View>
      </>
    );
  }
}

const styles = StyleSheet.create({ picker: { paddingBottom: 12 } });
