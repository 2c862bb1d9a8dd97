/*
 * Creates, edits and deletes a segment with its two names, its buildings and its contractor. The
 * fields live in the component's state, which starts from an EditForm and is handed back to it
 * through keep. Saving and deleting both pass through change, which gives the request, its texts
 * and the step after success to the write prop. The route's item decides the path: with it, saving
 * merges into the newest stored segment and deleting is offered; without it, saving creates a new
 * one.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import {
  createSegment,
  deleteSegment,
  getPartners,
  getSegmentList,
  updateSegment,
} from '@/api/projectBasics';
import { orNone } from '@/core/askTwice';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Building, Id, Partner, Segment, TenantId } from '@/core/types';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { OwnChanges } from '@/forms/OwnChanges';
import { refuse } from '@/forms/refuse';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import { Loaded } from '@/ui/states/Loaded';
import { formBar } from '../bars';
import { hasBuilding } from '../buildings/buildings';
import { leaveWith } from '../leaveWith';
import { confirmDelete, INCOMPLETE, NOT_DELETED, NOT_SAVED } from '../partTexts';

interface Params {
  projectInfo: ProjectDetail;
  /** Without it a new one. */
  item?: Segment;
}

interface State {
  simpleName: string;
  name: string;
  buildings: Building[];
  /** The general contractor. */
  coperationCorpId: Id;
  contractorCode: string;
  contractorName: string;
}

/**
 * Picks out the fields of the form and fills the gaps, so that the state holds no undefined. Other
 * fields of a stored segment, such as its id, are dropped. Called without a segment, it gives the
 * empty form.
 */
const toState = (segment: Partial<State & Segment> = {}): State => ({
  simpleName: segment.simpleName ?? '',
  name: segment.name ?? '',
  buildings: segment.buildings ?? [],
  coperationCorpId: segment.coperationCorpId ?? '',
  contractorCode: segment.contractorCode ?? '',
  contractorName: segment.contractorName ?? '',
});

/**
 * Puts the list itself under data; getPartners has it one level deeper, in data.content.
 */
const listPartners = async () => ({ data: (await getPartners(tempProjectTenantId())).data.content });

/** Each list tells something else of a building. */
const toWords = ({ buildings, ...segment }: State) => ({
  ...segment,
  buildings: buildings.map(({ id }) => String(id)).sort(),
});

/** A part of the project: its buildings, and who constructs them. */
class SegmentCreateView extends Component<WritingPageProps<Params>, State> {
  /**
   * Must stay above own and state: class fields are set in order, and both read this form.
   */
  private form = new EditForm(
    toState(this.props.route.params.item),
    'SegmentCreatePage',
    this.props.route.params.projectInfo.id,
    this.props.route.params.item?.id,
  );
  /**
   * The comparison is made in words, where buildings are sorted id strings. Buildings 12 and 3
   * give ['12', '3'] in whatever order they were ticked and whatever else their objects hold, so
   * neither makes a difference.
   */
  private own = new OwnChanges(toWords(this.form.start), toWords(this.form.state));
  state = this.form.state;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  /**
   * Takes a function and not a running request, so that write decides when it starts. Deleting
   * passes its own texts in place of NOT_SAVED.
   */
  private change(send: () => Promise<unknown>, success: string, texts = NOT_SAVED) {
    const { navigation, write } = this.props;
    write({ send, ...texts, onDone: leaveWith(navigation, success) });
  }

  private save = () => {
    const { projectInfo, item } = this.props.route.params;
    const { state } = this;
    // Read once per save, so that the listing, creating and updating calls of one save all name
    // the same tenant.
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    // Both names and at least one building are required. The contractor is not checked, so a
    // segment can be saved without one.
    if (!state.simpleName || !state.name || state.buildings.length === 0) return refuse(INCOMPLETE);
    if (item) this.change(() => this.update(tenantId, projectInfo.id, item), '更新标段成功');
    else this.change(() => this.create(tenantId, projectInfo.id), '标段创建成功');
  };

  /**
   * Gives undefined when the segment is not in the list. The update then falls back on the item
   * that the page was opened with, while the deletion takes it as a sign that the segment is gone.
   */
  private find = async (tenantId: TenantId, projectId: Id, item: Segment): Promise<Segment | undefined> =>
    (await getSegmentList(tenantId, projectId)).data?.find(({ id }) => id === item.id);

  /**
   * Starts from the segment as stored now and not as it was when the page opened, so that what
   * others changed meanwhile can be kept. Both sides go to own.over in words; it returns the
   * fields to send and the ids of the buildings.
   */
  private async update(tenantId: TenantId, projectId: Id, item: Segment) {
    const newest = toState((await this.find(tenantId, projectId, item)) ?? item);
    const { buildings: ids, ...segment } = await this.own.over(toWords(this.state), async () =>
      toWords(newest),
    );
    // The words hold only ids, but the request needs building objects, so these are collected from
    // both sides. If 1, 2 and 4 are stored and the form has 1 and 3, the candidates are 1, 2, 4
    // and 3; with ids ['1', '3', '4'] the segment is sent with 1, 4 and 3.
    const added = this.state.buildings.filter(building => !hasBuilding(newest.buildings, building));
    // The ids are strings by now, so a numeric id must be turned into one, or includes would never
    // match it.
    const buildings = [...newest.buildings, ...added].filter(({ id }) => ids.includes(String(id)));
    return updateSegment(tenantId, projectId, item.id, { ...segment, buildings });
  }

  /**
   * A create whose answer was lost may have been carried out. So the attempt gets, beside the
   * create call and its key, a way to list the stored segments and one to update a segment by its
   * id.
   */
  private create = (tenantId: TenantId, projectId: Id) =>
    this.form.attempt.send(this.state, {
      create: (segment, key) => createSegment(tenantId, projectId, segment, key),
      own: ['simpleName', 'name', 'coperationCorpId', { buildings: ['id'] }],
      isAnonymous: true,
      listNewest: () => getSegmentList(tenantId, projectId),
      // Sends the values as they come, without the merging that update does for a segment opened
      // from the list.
      change: ({ id }, segment) => updateSegment(tenantId, projectId, id, segment),
    });

  /**
   * The second function tells whether the deletion has already happened: it has once a fresh list
   * no longer holds the segment's id.
   */
  private delete = (item: Segment) => {
    const tenantId = tempProjectTenantId();
    const { id } = this.props.route.params.projectInfo;
    this.change(
      () =>
        sendUnlessDone(
          () => deleteSegment(tenantId, id, item.id),
          async () => !(await this.find(tenantId, id, item)),
        ),
      '标段删除成功',
      NOT_DELETED,
    );
  };

  /**
   * The segment's id keeps its own stored buildings from counting as taken, and the unsaved
   * selection is passed so that the page opens with the same ticks as the form.
   */
  private chooseBuildings = () => {
    const { navigation, route } = this.props;
    const { projectInfo, item } = route.params;
    storage.pushNext(navigation, 'ChooseBuildPage', {
      projectInfo,
      segmentId: item?.id,
      selectBuildings: this.state.buildings,
      onSelected: (buildings: Building[]) => this.setState({ buildings }),
    });
  };

  private renderPlace() {
    const { name, simpleName, buildings } = this.state;
    return (
      <KLVListRow>
        <InputListRow
          title="标段名称"
          placeholder="必填项"
          content={name}
          bottomSeparator="indent"
          onChangeText={text => this.setState({ name: text })}
        />
        <InputListRow
          title="标段简称"
          placeholder="必填项(6字以内)"
          maxLength={6}
          content={simpleName}
          bottomSeparator="indent"
          onChangeText={text => this.setState({ simpleName: text })}
        />
        <SelectRow
          title="对应楼栋"
          placeholder={buildings.length > 0 ? '' : '必填项'}
          bottomSeparator="none"
          onPress={this.chooseBuildings}
        />
        <TagListEditor
          style={styles.tags}
          dataList={buildings}
          getText={building => building.name}
          onDelete={({ id }) => this.setState({ buildings: buildings.filter(known => known.id !== id) })}
        />
      </KLVListRow>
    );
  }

  private renderContractor = (partners: Partner[]) => {
    const { coperationCorpId, contractorName } = this.state;
    // This is -1 when no contractor is chosen or the chosen one is not among the partners.
    // partners[-1] is undefined, so the row falls back on the stored contractorName.
    const index = partners.findIndex(({ id }) => isSameId(id, coperationCorpId));
    const choose = () =>
      SelectActionSheet.show({
        title: '选择',
        items: partners,
        selectedIndex: index,
        getItemText: ({ name }) => name,
        // Id, code and name are set together, so that they describe the same company.
        onSelected: ({ id, code, name }) =>
          this.setState({ coperationCorpId: id, contractorCode: code, contractorName: name }),
      });
    return (
      <SelectRow
        title="总包单位"
        content={partners[index]?.name ?? contractorName}
        placeholder="请选择"
        bottomSeparator="none"
        onPress={choose}
      />
    );
  };

  render() {
    const { item } = this.props.route.params;
    // hasInput compares by reference. setState makes a new state object, so a text that was
    // changed and then changed back still counts as input.
    return (
      <FormPage hasInput={this.state !== this.form.start} keep={() => this.form.keep(this.state)}>
        {this.renderPlace()}
        <KLVListRow>
          <Loaded
            isPart
            followsWrites={false}
            fetchData={() => orNone(listPartners)}
            render={this.renderContractor}
          />
        </KLVListRow>
        {item && (
          <ButtonView
            text="删除"
            style={styles.delete}
            onClick={() => confirmDelete('标段及其信息将被删除', () => this.delete(item))}
          />
        )}
      </FormPage>
    );
  }
}

/**
 * The wrapper supplies the write prop that change relies on.
 */
export const SegmentCreatePage = writingPage(SegmentCreateView, { title: '标段详情' });

const styles = StyleSheet.create({
  tags: { paddingBottom: 12, paddingHorizontal: AppTheme.pageMargin },
  delete: { marginTop: 24, marginHorizontal: AppTheme.pageMargin },
});
