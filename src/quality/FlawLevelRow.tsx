/*
 * Offers the three flaw levels in an action sheet and reports the key of the one picked.
 */
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';

export const FLAW_LEVELS = [
  { key: 'GENERAL', name: '一般' },
  { key: 'LARGER', name: '较大' },
  { key: 'MAJOR', name: '重大' },
];

interface Props {
  flawLevel: string;
  onChange(flawLevel: string): void;
}

/**
 * LARGER gives index 1, an unknown key gives -1. A callback without a level changes nothing.
 */
export const FlawLevelRow = ({ flawLevel, onChange }: Props) => (
  <ActionSheetSelectRow
    title="隐患程度"
    dataList={FLAW_LEVELS}
    selectIndex={FLAW_LEVELS.findIndex(({ key }) => key === flawLevel)}
    selectCallback={level => level && onChange(level.key)}
  />
);
