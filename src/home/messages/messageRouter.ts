import { type MessageRecord, messageRead } from '@/api/messages';
import { findKind } from '@/bills/kinds';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import {
  type InspectionType,
  MESSAGE_TYPE_MARK_UP,
  MESSAGE_TYPE_NOTIFICATION,
  TYPE_INSPECTION,
} from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { toShown } from '@/services/messages';
import { getModuleAuthTargets, getOwnAuthTargets } from '@/services/rights';
import { findMarkup, findReply, OPEN_FAILED, OpenFailure } from './markupTargets';

/** From a list, or as a push message carries it; only the latter has a `messageId`. */
export type OpenedMessage = Partial<MessageRecord> & { messageId?: string | number };

const FAILURE_SECONDS = 2;
const MARKUP_PAGE = 'DocMarkupDetailPage';
const REPLY_PAGE = 'DocMarkupEditCommentPage';

/** Shows a sign of life until the page opens, or else what keeps it from opening. */
const openPage = async (
  navigation: Navigation,
  page: RouteName,
  moduleCode: string | undefined,
  findParams: () => Promise<RouteParams>,
): Promise<void> => {
  Toast.loading();
  try {
    const params = await findParams();
    await (moduleCode
      ? getModuleAuthTargets(storage.loadProject(), moduleCode)
      : getOwnAuthTargets(String(params.moduleCode)));
    Toast.hide();
    if (navigation.isFocused()) storage.pushNext(navigation, page, params);
  } catch (error) {
    Toast.info(error instanceof OpenFailure ? error.message : OPEN_FAILED, FAILURE_SECONDS);
  }
};

/** A listed message was marked by its row. One that stays unread is only shown as such. */
const markPushRead = ({ messageId }: OpenedMessage) => {
  if (messageId) messageRead(messageId).catch(() => undefined);
};

const readModule = (link?: string): InspectionType | undefined => {
  const module = JSON.parse(link ?? '')?.module;
  return TYPE_INSPECTION.find(type => type === module);
};

/** Opens the bill that a message is about; answers false when there is none, and the message itself is all. */
const openNotificationDetail = (navigation: Navigation, message: OpenedMessage): boolean => {
  let inspectionType: InspectionType | undefined;
  try {
    inspectionType = readModule(message.link);
  } catch {
    Toast.info(OPEN_FAILED, FAILURE_SECONDS);
    return false;
  }
  markPushRead(message);
  const kind = findKind(({ name }) => name === message.targetType);
  const { targetId: id } = message;
  if (!kind || !inspectionType || !id) return false;
  openPage(navigation, kind.detailPage, kind.moduleCode, async () => ({
    item: { value: { id, inspectionType } },
  }));
  return true;
};

/** Shows the message itself. */
const openMessageDetail = (navigation: Navigation, message: OpenedMessage): void => {
  const value = toShown({ id: '', beRead: true, sendTime: Date.now(), ...message });
  storage.pushNext(navigation, 'MessageDetailPage', { item: { value } });
};

export const openMarkupMessageDetail = (navigation: Navigation, message: OpenedMessage): void => {
  markPushRead(message);
  openPage(navigation, MARKUP_PAGE, undefined, () => findMarkup(message));
};

export const openMarkupMessageReply = (navigation: Navigation, message: OpenedMessage): void => {
  openPage(navigation, REPLY_PAGE, undefined, () => findReply(message));
};

/** Opens what a message is about. Only notifications and markups lead anywhere. */
export const openMessage = (navigation: Navigation, message: OpenedMessage): void => {
  const messageType = message.messageType ?? MESSAGE_TYPE_NOTIFICATION;
  if (messageType === MESSAGE_TYPE_MARK_UP) return openMarkupMessageDetail(navigation, message);
  if (messageType !== MESSAGE_TYPE_NOTIFICATION || openNotificationDetail(navigation, message)) return;
  openMessageDetail(navigation, message);
};

/** For a message that was tapped outside the app: its page makes room for that of the next one. */
export const openPushMessage = (navigation: Navigation, message: OpenedMessage): void => {
  const push = (page: RouteName, params?: RouteParams) =>
    navigation.push(page, { ...params, isPushed: true });
  openMessage({ ...navigation, push }, message);
};
