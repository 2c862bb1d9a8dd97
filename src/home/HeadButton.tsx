import { IconButton } from '@/ui/buttons/IconButton';
import type { IconName } from '@/ui/icons/icons';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
}

/** A button on a home page's coloured head. */
export const HeadButton = ({ icon, label, onPress }: Props) => (
  <IconButton icon={icon} size={26} color="#FFFFFF" label={label} onPress={onPress} />
);
