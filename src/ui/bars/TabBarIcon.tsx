/*
 * Draws a tab's picture, filled and in the primary colour when active, else regular and paler.
 */
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';

export const TabBarIcon = ({ icon, active = false }: { icon: IconName; active?: boolean }) => (
  <Icon
    name={icon}
    size={24}
    weight={active ? 'fill' : 'regular'}
    color={active ? AppTheme.primaryColor : AppTheme.thirdTextColor}
  />
);
