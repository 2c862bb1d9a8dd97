import { besideOthers } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { IntegratedBuilding } from '@/services/DocEntry';
import { buildingIdIntegrationsLastSuccess, getIntegrationStatus } from '@/services/models/modelService';
import { getPmbasicBuildings } from '@/services/projectBasics';

export interface Integration extends IntegratedBuilding {
  /** How its own joining ended. */
  status?: string;
}

export interface Integrations {
  /** How the last attempt to join the models of the version ended: "success", "processing" or "failed". */
  status: string;
  /** Those whose models were joined at some time. */
  buildings: Integration[];
}

/** The joined models of a version, in the order of the project's buildings. */
export const fetchIntegrations = async (versionId: Id, baseUrl?: string): Promise<Integrations> => {
  const project = storage.loadProject();
  const [state, joined, known] = await Promise.all([
    getIntegrationStatus(versionId),
    // Two versions can be opened at once.
    besideOthers(() => buildingIdIntegrationsLastSuccess(project, versionId, baseUrl)),
    getPmbasicBuildings(project),
  ]);
  const models = joined.data?.modelIntegrationDetailInfoList ?? [];
  return {
    status: String(state.data?.lastModelIntegrationStatus ?? '').toLowerCase(),
    buildings: (known?.data ?? []).flatMap(({ id, name }) => {
      const model = models.findLast(({ sourceId }) => isSameId(sourceId, id));
      return model ? [{ ...model, name }] : [];
    }),
  };
};

const NONE: Record<string, string | undefined> = {
  processing: '模型正在集成中，\n请稍后查看',
  failed: '最新发起的模型集成失败，\n请确认模型文件格式有效，再重新发起',
};

/** Why a version has no joined models. */
export const explainNone = ({ status }: Integrations): string => NONE[status] ?? '暂未发起集成模型';

interface IntegrationInfo {
  /** What the user should know before he looks at the model, or instead of it. */
  msg?: string;
  canOpen: boolean;
}

const isSuccess = (status = 'success') => status.toLowerCase() === 'success';

/** While models are being joined anew, the last joined ones serve; after a failure nobody should trust them. */
export const getIntegrationInfo = (
  latest: string,
  building: Pick<Integration, 'status'>,
): IntegrationInfo => {
  if (latest === 'failed')
    return { msg: '当前单体最新发起的集成模型失败！\n请重新发起模型集成', canOpen: false };
  if (latest !== 'processing') return { canOpen: true };
  const isUsable = isSuccess(building.status);
  const advice = isUsable ? '先为您打开上一次成功的集成模型' : '请稍后查看';
  return { msg: `当前单体最新发起的模型正在集成中，\n${advice}`, canOpen: isUsable };
};
