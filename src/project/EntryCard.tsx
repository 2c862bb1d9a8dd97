import { ChoiceCard } from '@/account/ChoiceCard';
import { Icon, type IconName } from '@/ui/icons/icons';

interface Props {
  name: string;
  detail?: string;
  icon: IconName;
  /** Without it there is nothing behind the card. */
  onPress?(): void;
}

/** Leads to a part of the project. */
export const EntryCard = (props: Props) => (
  <ChoiceCard {...props} accessory={props.onPress && <Icon name="icon_arrow_right_gray" size={16} />} />
);
