import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '@/ui/buttons/IconButton';
import type { IconName } from '@/ui/icons/icons';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
}

/** A mark in a row that does something else than the row. */
export const SmallButton = ({ icon, label, onPress }: Props) => (
  <IconButton icon={icon} size={18} color={AppTheme.imageTintColor} label={label} onPress={onPress} />
);
