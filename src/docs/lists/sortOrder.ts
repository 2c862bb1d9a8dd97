/*
 * Holds the sort order of a file list and the menu that changes it. The menu entries show the
 * current order, and a press passes the following one to the callback; nothing is stored here.
 */
import type { MenuEntry } from '@/ui/bars/showMenu';

const OrderTypeTime = 'time';
const OrderTypeName = 'NAME_CHN';
type OrderType = typeof OrderTypeTime | typeof OrderTypeName;

export interface SortOrder {
  orderType: OrderType;
  orderDirection: 'asc' | 'desc';
}

export const defaultOrder: SortOrder = { orderType: OrderTypeTime, orderDirection: 'asc' };

/** The same key again turns the list round; another one begins with the newest or the last. */
export const changeOrder = (order: SortOrder, orderType: OrderType): SortOrder => {
  // From time descending, time again gives ascending, while the name key gives descending.
  const wasDescending = order.orderType === orderType && order.orderDirection === 'desc';
  return { orderType, orderDirection: wasDescending ? 'asc' : 'desc' };
};

const KEYS: [OrderType, string][] = [
  [OrderTypeTime, '文件时间'],
  [OrderTypeName, '文件名称'],
];

export const orderMenu = (order: SortOrder, onChange: (order: SortOrder) => void): MenuEntry[] =>
  KEYS.map(([orderType, text]) => {
    const isActive = order.orderType === orderType;
    // An inactive key shows the descending icon, which is also the direction a press on it would
    // give.
    const isUp = isActive && order.orderDirection === 'asc';
    return {
      text,
      isActive,
      icon: isUp ? 'icon_doc_order_asc' : 'icon_doc_order_desc',
      onPress: () => onChange(changeOrder(order, orderType)),
    };
  });
