/*
 * Records articles that enter the stock or are issued to a unit, with one form for both
 * directions. The tab in the route params fixes the direction once, and with it the choices
 * fetched, the rows shown and the endpoints used. Lines change only through pure functions applied
 * to the state. Saving checks the lines, asks for confirmation and then sends one form through the
 * kept attempt, while listNewest rebuilds such forms from the single lines that the server lists.
 */
import { Component } from 'react';
import {
  getLaborSystemCompany,
  getSuppliesInStocks,
  getSuppliesOutStocks,
  type SupplyOperation,
  suppliesInStock,
  suppliesOutStock,
} from '@/api/antiepidemic';
import { getAntiEpidemicSuppliesDict } from '@/api/dictionaries';
import { isSameWord } from '@/core/hasContent';
import type { OwnFields } from '@/core/ownFields';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { groupRows, type Section } from '@/ui/lists/paging';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { askToSave } from './askToSave';
import { EntryRow } from './FormRows';
import { SupplyLineRow, SupplyTableHead } from './SupplyLineRow';
import { saveHeader } from './saveHeader';
import {
  type Article,
  addAfter,
  findFault,
  isEmpty,
  removeLine,
  type SupplyLine,
  startLines,
  toRows,
} from './supplyLines';

/** Opened by the tab whose list gets the record. */
type Params = { tab?: { type?: string } } | undefined;

/** A form has many lines, and others add theirs meanwhile. */
const MOST_LINES = 200;

/** Some servers keep times without their milliseconds. */
const ROUNDED_MS = 1000;

/**
 * Both directions name these as their own row fields, and listNewest builds rows with exactly
 * these two keys, so a field added here must be filled there as well.
 */
const ROW_FIELDS: OwnFields = ['suppliesName', 'count'];

interface Choices {
  articles: Article[];
  companies: DictItem[];
}

interface State {
  lines: SupplyLine[];
  /** Who gets what is issued. */
  company?: DictItem;
}

/**
 * Both lists are requested together, and if either request fails the whole load fails.
 */
const fetchChoices = async (isIssue: boolean): Promise<Choices> => {
  const [companies, articles] = await Promise.all([
    isIssue ? getLaborSystemCompany(storage.loadProject()) : null,
    getAntiEpidemicSuppliesDict(),
  ]);
  // For a stock-in the companies were never requested: null passes through Promise.all and ends as
  // an empty list here.
  return { companies: companies?.data ?? [], articles: articles.data ?? [] };
};

/**
 * Whatever is not 'outStock' counts as a stock-in, a page opened without params included.
 */
const isIssue = (params: Params) => params?.tab?.type === 'outStock';

/** Articles are taken into stock, or issued to a unit. */
class SuppliesNewView extends Component<WritingPageProps<Params>, State> {
  /**
   * Fields are initialised from top to bottom: kept needs isIssue, and state needs kept, so these
   * three must stay in this order.
   */
  private isIssue = isIssue(this.props.route.params);
  private kept = new KeptForm<State>('SuppliesNewPage', this.isIssue);
  state: State = this.kept.state ?? { lines: startLines() };

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(saveHeader(navigation, this.save));
  }

  /**
   * The fault check comes before the question, so nobody is asked to confirm a form that cannot be
   * sent. Nothing is sent until the confirmation calls send.
   */
  private save = () => {
    const { lines, company } = this.state;
    const fault = findFault(lines, this.isIssue, company);
    if (fault) return refuse(fault);
    askToSave(this.send);
  };

  /**
   * The presence of a company selects the request. Only the row shown for an issue sets one, and
   * findFault wants one for an issue, so company stands for the direction here.
   */
  private send = () => {
    const { navigation, write } = this.props;
    const { lines, company } = this.state;
    const form = { rows: toRows(lines), date: this.kept.moment };
    const project = storage.loadProject();
    // Can be taken off the instance because it is an arrow property and keeps its this.
    const { listNewest } = this;
    const send = () =>
      company
        ? this.kept.attempt.send(
            { ...form, outStockCompany: company.name, outStockCompanyId: company.code },
            {
              create: (issue, key) => suppliesOutStock(project, issue, key),
              listNewest,
              own: ['outStockCompany', { rows: ROW_FIELDS }],
              isAnonymous: true,
              subject: ['outStockCompany'],
            },
          )
        : this.kept.attempt.send(
            { ...form, userName: this.userName, operatorId: storage.loadTenant() },
            {
              create: (stock, key) => suppliesInStock(project, stock, key),
              listNewest,
              own: [{ rows: ROW_FIELDS }],
              isAnonymous: true,
            },
          );
    sendForm(write, { navigation, send, success: '提交成功', failure: '提交失败' });
  };

  /**
   * The server keeps each line by itself. Those of this form weren't there before, and bear the moment at which it was
   * opened, or the day where nothing else is kept.
   */
  private listNewest = async () => {
    const getOperations = this.isIssue ? getSuppliesOutStocks : getSuppliesInStocks;
    const { data } = await getOperations(storage.loadProject(), 0, MOST_LINES);
    const lines = (data.content ?? []).filter(({ operateTime }) =>
      isSameWord(this.kept.moment, operateTime, 'operateTime'),
    );
    // Ids are compared as text on both sides, so 7 and '7' are the same line. Without a try that
    // noted earlier ids, the lines of this moment go back as they are, not grouped into forms.
    const before = this.kept.attempt.openTry?.before?.map(String);
    if (!before) return { data: lines };
    const added = lines.filter(({ id }) => !before.includes(String(id)));
    // A line at most 999 ms away from the moment counts as exact: 400 ms off fits, 1000 ms does
    // not. Once one line is exact the looser ones are dropped; if none is, all the added lines
    // stay.
    const exact = added.filter(({ operateTime }) => Math.abs(operateTime - this.kept.moment) < ROUNDED_MS);
    const own = exact.length > 0 ? exact : added;
    // After one unit the next one can be served with the same form.
    const toForm = ({ key: outStockCompany, data: operations }: Section<SupplyOperation>) => ({
      id: operations[0].id,
      rows: operations.map(({ name, operateCount }) => ({
        suppliesName: name,
        count: Math.abs(Number(operateCount)),
      })),
      outStockCompany,
    });
    // The lines are grouped by operateDeptName, and each group becomes one form under the id of
    // its first line. Counts lose their sign on the way, so -5 is read as 5.
    return { data: groupRows(own, ({ operateDeptName }) => operateDeptName).map(toForm) };
  };

  private get userName(): string {
    return storage.loadUserInfo().accountInfo?.name ?? '';
  }

  /**
   * Works on the state at the time of the update, so two changes made in quick succession both
   * survive.
   */
  private setLines = (change: (lines: SupplyLine[]) => SupplyLine[]) =>
    this.setState(({ lines }) => ({ lines: change(lines) }));

  private remove = (line: SupplyLine) => {
    // Built once for both ways out: an empty line goes at once, a filled one only after the
    // confirmation.
    const remove = () => this.setLines(lines => removeLine(lines, line));
    if (isEmpty(line)) return remove();
    ActionModal.alertConfirm('是否确定删除本条记录？', '删除后数据不可恢复', {}, { onPress: remove });
  };

  /**
   * Takes the articles first and returns the callback for map. A change such as { count: '5' } is
   * laid over a copy of its line, so key and article stay, and the other lines pass through
   * untouched.
   */
  private renderLine = (articles: Article[]) => (line: SupplyLine, index: number) => (
    <SupplyLineRow
      key={line.key}
      line={line}
      number={index + 1}
      articles={articles}
      onChange={change =>
        this.setLines(lines => lines.map(known => (known === line ? { ...line, ...change } : known)))
      }
      onAdd={() => this.setLines(lines => addAfter(lines, line))}
      onDelete={() => this.remove(line)}
    />
  );

  /**
   * Only lines count as input here: a chosen company alone leaves hasInput false. The time shown
   * is the kept moment, the same value that send puts into the form, and not the time of saving.
   */
  private renderForm = ({ articles, companies }: Choices) => (
    <FormPage hasInput={!this.state.lines.every(isEmpty)} keep={() => this.kept.keepState(this.state)}>
      <KLVListRow>
        <SupplyTableHead />
        {this.state.lines.map(this.renderLine(articles))}
      </KLVListRow>
      <KLVListRow>
        <KLVListRow.Item
          hideArrow
          title={this.isIssue ? '领用时间' : '入库时间'}
          detail={formatUnixtimestampSimple(this.kept.moment)}
          bottomSeparator="indent"
        />
        {this.isIssue ? (
          <EntryRow
            title="领用单位"
            entries={companies}
            chosen={this.state.company}
            onChoose={company => this.setState({ company })}
          />
        ) : (
          <KLVListRow.Item hideArrow title="入库人" detail={this.userName} />
        )}
      </KLVListRow>
    </FormPage>
  );

  render() {
    return (
      <Loaded followsWrites={false} fetchData={() => fetchChoices(this.isIssue)} render={this.renderForm} />
    );
  }
}

/**
 * Judges the params with the same function as the class, so the title and the form cannot disagree
 * about the direction.
 */
export const SuppliesNewPage = writingPage(SuppliesNewView, ({ route }: WritingPageProps<Params>) => ({
  title: isIssue(route.params) ? '领用记录' : '入库记录',
}));
