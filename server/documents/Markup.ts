/** A note drawn on a file, or on the integrated model of a building. */
export interface Markup {
  containerId: number;
  fileId?: number;
  /** The building of an integrated model. */
  sourceId?: number;
  creatorId: number;
  creatorName: string;
  createTime: number;
  description: string;
  /** The view point, as the viewer wrote it. */
  xdata?: string;
  closed: boolean;
  /** The key of the stored picture. */
  picture?: string;
}

export interface MarkupComment {
  markupId: number;
  content: string;
  creatorId: number;
  creatorName: string;
  createTime: number;
  receiverIds: number[];
  sourceSubtype: string;
  moduleCode?: string;
}
