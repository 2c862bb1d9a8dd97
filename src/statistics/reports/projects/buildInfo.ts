/*
 * Gathers what BuildInfoPage shows of a building from four sources that are asked at the same
 * time. The standards are essential: if they fail, loadBuildInfo fails. The other three go through
 * optional, so a failure there only leaves undefined in their place.
 */
import { getBuildingBusinessTypeDict } from '@/api/dictionaries';
import { getBuildCurrentNode, getMilestones } from '@/api/plan';
import { getBuildStandards } from '@/api/projectBasics';
import { askTwice } from '@/core/askTwice';
import type { Building, Id } from '@/core/types';
import { formatUnixtimestampSimple } from '@/framework/formatTime';

const MILESTONES = [
  ['zhuangjikaigong', '桩基开工一级节点'],
  ['zongbaokaigong', '总包开工一级节点'],
  ['shoucikaipan', '首次开盘一级节点'],
  ['jungongbeian', '竣工备案一级节点'],
  ['xiaoshouhetongruhuo', '销售合同入伙时间'],
];

type Row = [title: string, detail: string];

/**
 * Without an answer there are no rows at all, but with one there are always five, in the order of
 * MILESTONES. A time of 0 is passed to the formatter as null, like a missing one.
 */
const toMilestoneRows = (times?: Record<string, number | null>): Row[] =>
  times ? MILESTONES.map(([field, name]) => [name, formatUnixtimestampSimple(times[field] || null)]) : [];

/**
 * The building carries only a code, so the name is looked up in a dictionary. Without a code the
 * dictionary is not requested.
 */
const getBuildBusinessType = async ({ extData }: Building): Promise<string | undefined> => {
  const code = (extData as { ext_buildingBusinessCode?: string } | undefined)?.ext_buildingBusinessCode;
  if (!code) return undefined;
  const { data } = await getBuildingBusinessTypeDict();
  return data?.find(item => item.code === code)?.name;
};

/** Leaves a few rows empty without it; the page is worth showing all the same. */
const optional = <Result>(ask: () => Promise<Result>) => askTwice(ask).catch(() => undefined);

/** What the server knows of a building, for the rows of its page. */
export const loadBuildInfo = async (projectId: Id, building: Building) => {
  const [standard, node, milestones, businessType] = await Promise.all([
    getBuildStandards(projectId, building.id),
    optional(() => getBuildCurrentNode(projectId, building.id)),
    optional(() => getMilestones({ projectId, buildingId: building.id })),
    optional(() => getBuildBusinessType(building)),
  ]);
  return (
    standard.data && {
      standard: standard.data as Record<string, string | number | undefined>,
      currentNode: node?.data?.name as string | undefined,
      milestones: toMilestoneRows(milestones?.data),
      businessType,
    }
  );
};

export type BuildInfo = NonNullable<Awaited<ReturnType<typeof loadBuildInfo>>>;
