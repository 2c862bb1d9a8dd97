/*
 * Registers the temperature of a worker, found either by a scanned code or by a typed name. Both
 * ways go through lookUp, which numbers its requests so that only the latest may answer, and end
 * in setPerson, which copies the person into the form. Saving checks the form, builds the record
 * from the state and the person, and sends it through the kept attempt. The places to choose from
 * are loaded before the form is drawn.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import {
  getAntiUserInfo,
  getTemperatureChecksAreaDict,
  type LaborStaff,
  temperatureCheck,
  temperatureChecks,
} from '@/api/antiepidemic';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { NEWEST } from '@/forms/Attempt';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { parseErrorRespose } from '@/forms/parseErrorRespose';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { Toast } from '@/framework/Toast';
import { BarItems } from '@/ui/bars/BarItems';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { Loaded } from '@/ui/states/Loaded';
import { EntryRow, type TextField, TextFieldRow } from './FormRows';
import { ID_CARD, TEMPERATURE } from './registrations';
import { findTemperatureFault, startCheck, type TemperatureForm, takePerson } from './temperatureForm';

/** Of a person's code that was scanned. */
type Params = { scanResult?: { userId?: string } } | undefined;

/**
 * The fields of the form plus how the person was found; save takes isScan out again, so it is not
 * sent.
 */
interface State extends TemperatureForm {
  /** Who was scanned is who he is. */
  isScan: boolean;
}

const NAME: TextField = { name: 'userName', title: '姓名' };

/** The temperature of somebody who works on the site. */
class TemperatureAddView extends Component<WritingPageProps<Params>, State> {
  /** Who is scanned next is somebody else. */
  private kept = new KeptForm<State>('TemperatureAddPage', this.props.route.params?.scanResult?.userId);
  state: State = this.kept.state ?? { ...startCheck(), isScan: false };
  /**
   * Number of the latest request. An answer counts only while its own number still equals this
   * one.
   */
  private lastLookup = 0;

  componentDidMount() {
    // The lookup also runs when a kept form was restored, and its answer then replaces the person
    // in it.
    const userId = this.props.route.params?.scanResult?.userId;
    if (userId)
      this.lookUp({ userId }, ([person]) => {
        // Only the first match is used. An empty answer leaves person undefined and ends in the
        // message.
        if (person) this.setPerson(person, true);
        else Toast.info('不存在此人');
      });
  }

  componentWillUnmount() {
    // NaN equals nothing, itself included, and stays NaN when 1 is added. No answer that arrives
    // after unmounting can pass the comparison, so neither the state nor a toast is touched.
    this.lastLookup = Number.NaN;
  }

  private async lookUp(
    query: { userId?: string; keyword?: string },
    onFound: (people: LaborStaff[]) => void,
  ): Promise<void> {
    this.lastLookup += 1;
    // Keeps this request's own number across the await. If request 1 answers after request 2 has
    // started, 1 no longer equals 2 and the late answer is dropped, its error too.
    const lookup = this.lastLookup;
    try {
      const { data } = await getAntiUserInfo(storage.loadProject(), query);
      if (lookup === this.lastLookup) onFound(data ?? []);
    } catch (error) {
      if (lookup === this.lastLookup) Toast.info(await parseErrorRespose(error, '获取人员信息失败'));
    }
  }

  /**
   * A person picked from the list comes without isScan, which leaves name and ID number editable;
   * a scan locks both.
   */
  private setPerson(person: LaborStaff, isScan = false) {
    this.setState(form => ({ ...takePerson(form, person), isScan }));
  }

  /**
   * Runs when editing of the name ends. An empty name, or one that already has its person, starts
   * no request.
   */
  private findPerson = () => {
    const { userName: keyword, person } = this.state;
    if (!keyword || person) return;
    Keyboard.dismiss();
    this.lookUp({ keyword }, people => {
      if (people.length === 0) return Toast.info('不存在此人');
      // Even a single match has to be picked by hand. The ID number in each item tells apart
      // people of the same name.
      SelectActionSheet.show({
        title: '选择人员',
        items: people,
        getItemText: ({ userName, idCardNum, sex }) => `${userName}   ${idCardNum}   ${sex}`,
        onSelected: chosen => this.setPerson(chosen),
      });
    });
  };

  /** Another name is another person. */
  private rename = (userName: string) => {
    // Moves the number on without a request, so an answer for the former name can no longer fill
    // the form.
    this.lastLookup += 1;
    // The ID number is cleared only if a person was set: it belonged to that person. One typed by
    // hand without a person survives a change of name.
    this.setState(({ person, idCardNum }) => ({
      userName,
      person: undefined,
      idCardNum: person ? '' : idCardNum,
    }));
  };

  private save = () => {
    const fault = findTemperatureFault(this.state);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    // Takes out what must not go into the record as it stands; the rest, such as userName,
    // idCardNum, temperature and symptom, stays in texts and is spread below.
    const { person, place, isScan, symptomDescription, ...texts } = this.state;
    // A description typed before the answer was switched to no is still in the state, so it is
    // blanked here unless symptom is true.
    const record = {
      userId: person?.userId,
      ...texts,
      symptomDescription: texts.symptom ? symptomDescription : '',
      sex: person?.sex,
      placeCode: place?.code ?? '',
      placeName: place?.name ?? '',
      segmentId: person?.biProjectId,
      projectName: storage.loadCurrentProjectName(),
      biProjectId: person?.biProjectId,
    };
    const { navigation, write } = this.props;
    // Read once, outside of send, so that creating and listing use the same project.
    const project = storage.loadProject();
    sendForm(write, {
      navigation,
      success: '保存成功',
      failure: '保存失败',
      send: () =>
        this.kept.attempt.send(record, {
          create: (content, key) => temperatureCheck(project, content, key),
          listNewest: () => temperatureChecks(project, NEWEST),
          own: ['userName', 'idCardNum', 'placeCode', 'temperature', 'symptom', 'symptomDescription'],
          isAnonymous: true,
          subject: ['userName', 'idCardNum'],
        }),
    });
  };

  /**
   * The symptom answer alone does not count as input. A scanned name and ID number don't either,
   * but a place, a temperature or a description does. The description row is drawn only while
   * symptom is true, and hiding it leaves its text in the state.
   */
  private renderForm = (places: DictItem[]) => {
    const { userName, idCardNum, person, place, temperature, symptom, symptomDescription, isScan } =
      this.state;
    return (
      <FormPage
        // A code is soon scanned again.
        hasInput={!!((!isScan && (userName || idCardNum)) || place || temperature || symptomDescription)}
        keep={() => this.kept.keepState(this.state)}
        footer={
          <FormFooter>
            <ActionButton text="确定" onPress={this.save} />
          </FormFooter>
        }
      >
        <KLVListRow>
          <TextFieldRow
            field={NAME}
            value={userName}
            editable={!isScan}
            onChange={this.rename}
            onEndEditing={this.findPerson}
          />
          <TextFieldRow
            field={ID_CARD}
            value={idCardNum}
            editable={!isScan}
            onChange={text => this.setState({ idCardNum: text })}
          />
          <KLVListRow.Item hideArrow title="性别" detail={person?.sex} bottomSeparator="indent" />
          <EntryRow
            title="地点"
            entries={places}
            chosen={place}
            onChoose={chosen => this.setState({ place: chosen })}
          />
          <TextFieldRow
            field={TEMPERATURE}
            value={temperature}
            onChange={text => this.setState({ temperature: text })}
          />
          <KLVListRow.Item
            hideArrow
            title="是否有其他症状"
            detail={
              <View style={styles.answers}>
                <SelectableGridView
                  data={[true, false]}
                  numColumns={2}
                  isSelected={answer => answer === symptom}
                  getItemText={answer => (answer ? '是' : '否')}
                  onItemSelected={answer => this.setState({ symptom: answer })}
                />
              </View>
            }
          />
          {symptom && (
            <InputListRow
              title="症状描述："
              placeholder="请输入"
              content={symptomDescription}
              topSeparator="indent"
              bottomSeparator="none"
              onChangeText={text => this.setState({ symptomDescription: text })}
            />
          )}
        </KLVListRow>
      </FormPage>
    );
  };

  render() {
    return (
      <Loaded
        followsWrites={false}
        fetchData={async () => (await getTemperatureChecksAreaDict()).data ?? []}
        render={this.renderForm}
      />
    );
  }
}

export const TemperatureAddPage = writingPage(
  TemperatureAddView,
  ({ navigation }: WritingPageProps<Params>) => ({
    title: '人员登记信息',
    // The ledger is opened from the header, independent of the form and without saving it.
    headerRight: () => (
      <BarItems.RightBarItem
        text="查看台账"
        onPress={() => storage.pushNext(navigation, 'TemperatureLedgerPage')}
      />
    ),
  }),
);

/**
 * Lets the two answers fill the width that the row leaves beside its title.
 */
const styles = StyleSheet.create({ answers: { flex: 1, paddingVertical: 10 } });
