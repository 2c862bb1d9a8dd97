import type { MenuNode } from '@/core/types';
import { onlineOnlyMenuCodes } from './onlineOnlyMenuCodes';

const SHOWN = 1;
const HIDDEN = 2;

type Node = MenuNode & { children: (string | number)[] };
export type MenuMap = Record<string, MenuNode>;

export interface EvaluatedMenus {
  /** By id; the portal's root stands a second time under "root". */
  menus: MenuMap;
  onlineOnlyMenus: Record<string, string>;
  /** The available modules that a menu names. */
  moduleCodes: string[];
}

/** Gives each node the ids of its children, in the order of the list. */
const linkMenus = (list: MenuNode[]): Node[] => {
  const nodes = list.map(node => ({ ...node, children: [] as Node['children'] }));
  const known = new Map(nodes.map(node => [String(node.id), node]));
  for (const node of nodes) known.get(String(node.parentId))?.children.push(node.id);
  return nodes;
};

/** A closed node loses its children, wherever they could still be opened from. */
const collect = (nodes: Node[], closed: Set<Node>) => {
  const menus: Record<string, Node> = {};
  for (const node of nodes) {
    menus[node.id] = node;
    if (!node.parentId) menus.root = node;
  }
  for (const node of closed) {
    for (const child of node.children) delete menus[child];
    node.children = [];
  }
  return menus;
};

/** A group shows when one of its children does. The server's own word about a node is final. */
const showOrHide = (node: Node | undefined, menus: Record<string, Node>, closed: Set<Node>): boolean => {
  if (!node) return false;
  if (node.showType !== SHOWN && node.showType !== HIDDEN) {
    const shownChildren = node.children.filter(id => showOrHide(menus[id], menus, closed));
    const isShown = !closed.has(node) && (node.children.length === 0 || shownChildren.length > 0);
    node.showType = isShown ? SHOWN : HIDDEN;
  }
  return node.showType === SHOWN;
};

/** What a user may see of the portal's menu tree, given the codes of the modules open to him. */
export const evaluateMenus = (list: MenuNode[], availableCodes: string[]): EvaluatedMenus => {
  const nodes = linkMenus(list);
  const isClosed = ({ moduleCode, ignoreAuth, isModule }: Node) =>
    !!moduleCode && !availableCodes.includes(moduleCode) && (!ignoreAuth || !!isModule);
  const closed = new Set(nodes.filter(isClosed));
  const menus = collect(nodes, closed);
  showOrHide(menus.root, menus, closed);

  const onlineOnlyMenus: Record<string, string> = {};
  for (const node of nodes) {
    node.children = node.children.filter(id => menus[id] && menus[id].showType !== HIDDEN);
    if (node.showType === HIDDEN) delete menus[node.id];
    if (node.code && onlineOnlyMenuCodes[node.code])
      onlineOnlyMenus[node.id] = onlineOnlyMenuCodes[node.code];
  }
  const named = new Set(nodes.map(node => node.moduleCode));
  return { menus, onlineOnlyMenus, moduleCodes: availableCodes.filter(code => named.has(code)) };
};
