/*
 * Counts files, markups and design questions of a project for its dashboard. Each statistic starts
 * from the same request body: versionSources narrows the versions, the dates and designPhaseCodes
 * narrow the questions, and what remains is counted, grouped or averaged. Files and markups are
 * reached through the versions that contain them, questions directly through the scope. Each route
 * registered here goes through one check of the browse right first.
 */
import { dictionary } from '../dictionaries';
import type { DocEntry, DocVersion } from '../documents/DocumentTree';
import type { Markup } from '../documents/Markup';
import { groupBy } from '../groupBy';
import { DAY_MS, toTime } from '../period';
import type { Fields, Stored } from '../records';
import { requireRight } from '../rights';
import type { Call, Router } from '../routing';

const BOARDS = '/model/:project/boards';

export interface DesignQuestion {
  specialtyList: string;
  finishState: 'PASSED' | 'RESOLVED' | 'WAIT_RESOLVE';
  closeState: 'CLOSED' | 'UNCLOSED';
  ext_level: string;
  principalDeptName: string;
  designPhaseCode: string;
  createTime: number;
  closeTime?: number;
}

/** The last day counts too. */
const endOf = ({ body }: Call) => (toTime(body.endDate) ?? Number.POSITIVE_INFINITY) + DAY_MS;

/**
 * Ids are compared as text, so 7 and '7' choose the same version. A missing or empty list chooses
 * all versions in the scope.
 */
const versionsOf = ({ records, scope, body }: Call): Stored<DocVersion>[] => {
  const sources = (body.versionSources as unknown[] | undefined)?.map(String);
  return records
    .of<DocVersion>('docVersions')
    .list(scope)
    .filter(({ id }) => !sources?.length || sources.includes(String(id)));
};

/** The files that there were at the end of the period. */
const countFiles = (call: Call, kind: DocVersion['kind']) => {
  const containers = versionsOf(call)
    .filter(version => version.kind === kind)
    .map(({ id }) => id);
  // The set counts a file once, even if it has entries in several versions.
  return new Set(
    call.records
      .of<DocEntry>('docEntries')
      .list(call.scope)
      .filter(entry => !entry.folder && !entry.isTrashed && entry.createTime < endOf(call))
      .filter(entry => containers.includes(entry.containerId))
      .map(entry => entry.fileId),
  ).size;
};

/**
 * The markups are listed without a scope. What keeps foreign ones out is the comparison with the
 * containers, which versionsOf takes from the scope.
 */
const markupsOf = (call: Call) => {
  const containers = versionsOf(call).map(({ id }) => id);
  return call.records
    .of<Markup>('markups')
    .list()
    .filter(markup => containers.includes(markup.containerId) && markup.createTime < endOf(call));
};

/**
 * The start is included and the end is not, as endOf already lies a day after the given one.
 * Without dates the period begins at 0 and has no end; without phases it takes every phase.
 */
const questionsOf = (call: Call): Stored<DesignQuestion>[] => {
  const { records, scope, body } = call;
  const phases = body.designPhaseCodes as string[] | undefined;
  return records
    .of<DesignQuestion>('designQuestions')
    .list(scope)
    .filter(({ createTime }) => createTime >= (toTime(body.startDate) ?? 0) && createTime < endOf(call))
    .filter(({ designPhaseCode }) => !phases?.length || phases.includes(designPhaseCode));
};

const toItems = (counts: Record<string, number>) => ({
  items: Object.entries(counts).map(([code, count]) => ({ code, count })),
});

/**
 * Groups by the first field and hands the others down to each group. The ratio is a share of the
 * group above, not of the whole: of 10 questions, 4 in one specialty give 0.4, and 1 of those 4 in
 * a second field gives 0.25. Codes that the specialty dictionary lacks serve as their own names.
 */
const groupQuestions = (call: Call, questions: Fields[], [field, ...others]: string[]): Fields[] => {
  const specialties = dictionary(call.records, call.scope, 'SpecialtyDict');
  const nameOf = (code: string) => specialties.find(({ props }) => props.code === code)?.props.name ?? code;
  return groupBy(questions, question => question[field] as string).map(([code, group]) => ({
    code,
    name: nameOf(code),
    count: group.length,
    ratio: group.length / questions.length,
    subStatistics: others.length > 0 ? groupQuestions(call, group, others) : undefined,
  }));
};

/**
 * Needs at least one question, since 0 / 0 would give NaN.
 */
const ratioOf = (questions: DesignQuestion[]) =>
  questions.filter(({ closeState }) => closeState === 'CLOSED').length / questions.length;

/**
 * Goes by closeTime and leaves out questions without one. Two that took 1 and 2.5 days average
 * 1.75, which is rounded to 1.8; with none closed the answer is 0 and no division by zero.
 */
const averageDays = (questions: DesignQuestion[]) => {
  const closed = questions.filter(({ closeTime }) => closeTime);
  const total = closed.reduce((sum, { createTime, closeTime = 0 }) => sum + closeTime - createTime, 0);
  return closed.length > 0 ? Math.round((total / closed.length / DAY_MS) * 10) / 10 : 0;
};

export const boardRoutes = ({ get, post }: Router): void => {
  // The right is checked before the answer is worked out, so a new route has to be wrapped in this
  // as well.
  const guarded = (answer: (call: Call) => unknown) => (call: Call) => {
    requireRight(call.caller, 'Domvale_Integration_Dashboard', 'browse');
    return answer(call);
  };
  const statistics = (kind: string, answer: (call: Call) => unknown) =>
    post(`${BOARDS}/statistics/${kind}`, guarded(answer));

  statistics('files', call =>
    toItems({ MODEL: countFiles(call, 'model'), DRAWING: countFiles(call, 'drawing') }),
  );
  statistics('markups', call => {
    const closed = markupsOf(call).filter(markup => markup.closed).length;
    return toItems({ closed, unclosed: markupsOf(call).length - closed });
  });
  statistics('changes', call =>
    toItems({
      DESIGN_CHANGE: questionsOf(call).filter(({ finishState }) => finishState === 'RESOLVED').length,
    }),
  );
  statistics('questions', call => {
    // Starting each state at 0 keeps it in the answer when no question has it.
    const counts = { PASSED: 0, RESOLVED: 0, WAIT_RESOLVE: 0 };
    for (const { finishState } of questionsOf(call)) counts[finishState] += 1;
    return toItems(counts);
  });
  statistics('questions/custom', call =>
    groupQuestions(
      call,
      questionsOf(call),
      (call.body.groupCodes as string[] | undefined) ?? ['specialtyList'],
    ),
  );
  statistics('questions/finishRatios', call =>
    groupBy(questionsOf(call), ({ specialtyList }) => specialtyList).map(([specialCode, questions]) => ({
      specialCode,
      finishRatio: ratioOf(questions),
    })),
  );
  statistics('questions/efficiencies', call =>
    groupBy(questionsOf(call), ({ principalDeptName }) => principalDeptName).map(([deptName, questions]) => ({
      deptName,
      count: questions.length,
      finishRatio: ratioOf(questions),
      averageDays: averageDays(questions),
    })),
  );
  const listVersions = (call: Call) => {
    // Splitting an empty string gives a list with one empty string, so a missing parameter shows
    // as an empty first code and lets all phases through.
    const codes = (call.query.get('designPhaseCodes') ?? '').split(',');
    const phases = dictionary(call.records, call.scope, 'DesignPhaseDict')
      .filter(({ props }) => !codes[0] || codes.includes(props.code))
      .map(({ props }) => props.name);
    // A version is named after its phase.
    return versionsOf(call)
      .filter(({ kind, versionName }) => kind !== 'doc' && phases.includes(versionName))
      .map(({ id, versionName, kind }) => ({ id, name: versionName, versionSource: String(id), kind }));
  };
  get(`${BOARDS}/versions`, guarded(listVersions));
};
