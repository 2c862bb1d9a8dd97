/*
 * Shows a block of counts and four chart cards, filled by calls on window.StatisticsJsBridge. The
 * layout is built once on load; setBoardsData then redraws the counts, while setStatisticsData
 * hands each card its part of the data. A card runs its draw function, which turns rows into a
 * Drawing or null, and passes the result to its DrawingView.
 */
import type { BoardsData, DesignChartData } from '@/statistics/design/designData';
import { type Drawing, drawBars, drawParts, drawRows } from '../shared/Drawing';
import { DrawingView } from '../shared/DrawingView';
import { make } from '../shared/dom';
import { colors } from '../shared/echarts';

const view = document.getElementById('view') as HTMLElement;

/**
 * Keeps one decimal at most: 0.8567 becomes 856.7, rounds to 857 and reads 85.7%.
 */
const toPercent = (ratio: number) => `${Math.round(ratio * 1000) / 10}%`;

const drawSpecialties = (data: DesignChartData['chart1Data']) =>
  drawParts(data.map(({ type, axis, label1 }) => ({ name: type, count: axis, detail: label1 })));

const STATES = [
  { code: 'WAIT_RESOLVE', name: '待解决', color: colors.todo },
  { code: 'RESOLVED', name: '已解决', color: colors.review },
  { code: 'PASSED', name: '已通过', color: colors.closed },
];

const drawStates = (rows: DesignChartData['chart2Data']): Drawing | null => {
  // Rows come per specialty and state, so the first row of each specialIndex stands for the
  // specialty: indexes 1, 1, 2 leave two entries. The name and finishRatio are read from that row.
  const specialties = rows.filter(
    ({ specialIndex }, index) => rows.findIndex(row => row.specialIndex === specialIndex) === index,
  );
  if (specialties.length === 0) return null;
  // A state without a row counts as 0, which keeps each series as long as the list of specialties.
  const countOf = (specialIndex: number, code: string) =>
    rows.find(row => row.specialIndex === specialIndex && row.stateCode === code)?.count ?? 0;
  // Given only to the last series, so it stands at the end of the stacked bar, and shows the
  // specialty's finish ratio instead of a count.
  const label = {
    show: true,
    position: 'right',
    color: colors.second,
    formatter: ({ dataIndex }: { dataIndex: number }) => toPercent(specialties[dataIndex].finishRatio),
  };
  return {
    rows: specialties.length,
    legend: STATES,
    option: drawRows(
      specialties.map(({ specialName }) => specialName),
      undefined,
      STATES.map(({ code, name, color }, index) => ({
        name,
        stack: 'all',
        itemStyle: { color },
        data: specialties.map(({ specialIndex }) => countOf(specialIndex, code)),
        label: index === STATES.length - 1 ? label : undefined,
      })),
    ),
  };
};

const drawLevels = ({ allData, catData }: DesignChartData['chart3Data']): Drawing | null => {
  if (allData.total === 0) return null;
  const levels = catData.filter(({ cat }) => cat !== 'fix');
  // The bars are drawn against 100, so a percent of 0.5 becomes 50; a level with no count gets
  // words instead of a percentage.
  const bars = levels.map(({ percent, count }) => ({
    value: percent * 100,
    text: count > 0 ? toPercent(percent) : '无问题',
  }));
  return drawBars(
    levels.map(({ name }) => name),
    bars,
    100,
  );
};

/** A department that has settled none yet isn't the fastest of all. */
const describeDays = ({ averageDays, finishRatio }: DesignChartData['chart4Data'][number]) =>
  averageDays === 0 && finishRatio === 0 ? '未处理' : `${averageDays}天`;

/** Not every server tells how long a department takes. */
const drawDepartments = (data: DesignChartData['chart4Data']) => {
  const departments = data.filter(({ deptName, averageDays }) => deptName && typeof averageDays === 'number');
  // The 1 at the end keeps the maximum positive: with averages all 0, or no departments left, it
  // is 1 rather than 0 or -Infinity.
  return drawBars(
    departments.map(({ deptName }) => deptName),
    departments.map(department => ({ value: department.averageDays, text: describeDays(department) })),
    Math.max(...departments.map(({ averageDays }) => averageDays), 1),
  );
};

const makeCard = <Data>(title: string, draw: (data: Data) => Drawing | null) => {
  const card = make('section', 'card');
  const head = make('header');
  const content = new DrawingView();
  head.append(make('h2', '', title));
  card.append(head, content.box);
  view.append(card);
  return {
    notice: content.notice,
    // Missing data shows the failure text, whereas data that draws to null is passed on without
    // it.
    show: (data?: Data) => (data ? content.show(draw(data)) : content.show(null, '加载失败')),
  };
};

const COUNTS: [name: string, group: keyof BoardsData, field: string][] = [
  ['模型文件', 'statisticsFiles', 'model'],
  ['图纸文件', 'statisticsFiles', 'drawing'],
  ['设计变更', 'statisticsChanges', 'design_change'],
  ['未关闭批注', 'statisticsMarkups', 'unclosed'],
  ['已关闭批注', 'statisticsMarkups', 'closed'],
  ['待解决问题', 'statisticsQuestions', 'wait_resolve'],
  ['已解决问题', 'statisticsQuestions', 'resolved'],
  ['已通过问题', 'statisticsQuestions', 'passed'],
];

const counts = make('section', 'card counts');

/** What is not known, or not yet, has a dash. */
const showCounts = (data?: BoardsData) =>
  counts.replaceChildren(
    ...COUNTS.map(([name, group, field]) => {
      const count = make('div');
      count.append(make('b', '', String(data?.[group]?.[field] ?? '–')), make('span', '', name));
      return count;
    }),
  );

// makeCard appends to the view too, so the order of these lines is the order on the page.
view.append(counts);
showCounts();
const specialties = makeCard('各专业问题', drawSpecialties);
const states = makeCard('各专业完成率', drawStates);
const levels = makeCard('各等级关闭率', drawLevels);
const departments = makeCard('各部门平均处理时间', drawDepartments);

/** What the app calls. */
Object.assign(window, {
  StatisticsJsBridge: {
    renderStatistics: () => undefined,
    setLoading() {
      for (const { notice } of [specialties, states, levels, departments]) notice.showLoading();
    },
    setBoardsData: showCounts,
    // A part left out of the call isn't kept from before: its card turns to the failure text.
    setStatisticsData({ chart1Data, chart2Data, chart3Data, chart4Data }: Partial<DesignChartData>) {
      specialties.show(chart1Data);
      states.show(chart2Data);
      levels.show(chart3Data);
      departments.show(chart4Data);
    },
  },
});
