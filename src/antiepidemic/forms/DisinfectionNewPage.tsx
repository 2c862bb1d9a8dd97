import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { disinfectionSterilizationCommit } from '@/api/antiepidemic';
import type { PickedFile } from '@/api/attachment';
import { getDisinfectionSterilizationAreaDict } from '@/api/dictionaries';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { Attempt } from '@/forms/Attempt';
import { FormPage } from '@/forms/FormPage';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampMessage } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { askToSave } from './askToSave';
import { EntryRow, TextFieldRow } from './FormRows';
import { saveHeader } from './saveHeader';

interface State {
  area?: DictItem;
  location: string;
  disinfectType: string;
  files: PickedFile[];
}

const FIELDS = [
  { name: 'location', title: '具体位置' },
  { name: 'disinfectType', title: '消杀方式' },
] as const;

const operatorName = () => storage.loadUserInfo().accountInfo?.name ?? '';

/** A public area was disinfected. */
class DisinfectionNewView extends Component<WritingPageProps, State> {
  state: State = { location: '', disinfectType: '', files: [] };
  private disinfectTime = Date.now();
  private attempt = new Attempt();

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(saveHeader(navigation, this.save));
  }

  private save = () => {
    const { area, location, disinfectType } = this.state;
    if (!area || !location || !disinfectType) return Toast.info('请先填写必填字段，再提交！');
    askToSave(() => this.send(area));
  };

  private send({ code: areaCode, name: areaName }: DictItem) {
    const { location, disinfectType, files } = this.state;
    const record = {
      areaCode,
      areaName,
      location,
      disinfectTime: this.disinfectTime,
      disinfectType,
      description: '',
      files,
      operatorId: storage.loadTenant(),
      operatorName: operatorName(),
    };
    sendForm(this.props.write, {
      navigation: this.props.navigation,
      success: '提交成功',
      failure: '提交失败',
      send: () => disinfectionSterilizationCommit(storage.loadProject(), record, this.attempt.keyFor(record)),
    });
  }

  private renderForm = (areas: DictItem[]) => (
    <FormPage>
      <KLVListRow>
        <EntryRow
          title="消杀区域"
          entries={areas}
          chosen={this.state.area}
          onChoose={area => this.setState({ area })}
        />
        {FIELDS.map(field => (
          <TextFieldRow
            key={field.name}
            field={field}
            value={this.state[field.name]}
            onChange={text => this.setState({ [field.name]: text } as Pick<State, 'location'>)}
          />
        ))}
        <KLVListRow.Item
          hideArrow
          title="消杀时间"
          detail={formatUnixtimestampMessage(this.disinfectTime)}
          bottomSeparator="indent"
        />
        <KLVListRow.Item hideArrow title="操作人" detail={operatorName()} />
      </KLVListRow>
      <KLVListRow style={styles.photos}>
        <Text style={styles.title}>图片描述</Text>
        <ImageChooserView files={this.state.files} onChange={files => this.setState({ files })} />
      </KLVListRow>
    </FormPage>
  );

  render() {
    return (
      <Loaded
        followsWrites={false}
        fetchData={async () => (await getDisinfectionSterilizationAreaDict()).data}
        render={this.renderForm}
      />
    );
  }
}

export const DisinfectionNewPage = writingPage(DisinfectionNewView, { title: '消杀信息' });

const styles = StyleSheet.create({
  photos: { padding: AppTheme.pageMargin, gap: 8 },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
});
