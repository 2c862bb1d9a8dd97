import type { IconWeight } from 'phosphor-react-native';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { tint } from '@/framework/AppTheme';
import { type IconName, iconTable } from './iconTable';

export type { IconName };

/** The server names pictures by file, such as "icon_main_mine.png"; unknown ones give nothing. */
export const toIconName = (file: string | null | undefined): IconName | undefined => {
  const name = (file ?? '').replace(/^.*\/|\.png$/g, '');
  return Object.hasOwn(iconTable, name) ? (name as IconName) : undefined;
};

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  weight?: IconWeight;
  style?: StyleProp<ViewStyle>;
}

export const Icon = ({ name, size = 24, color, weight, style }: IconProps) => {
  const look = iconTable[name];
  const Picture = look.getIcon();
  return (
    <Picture
      size={size}
      color={color ?? look.color}
      weight={weight ?? look.weight}
      style={[styles.picture, style]}
    />
  );
};

/** A module's picture on a square in its own colour. */
export const ModuleIcon = ({ name, size = 48, style }: Pick<IconProps, 'name' | 'size' | 'style'>) => (
  <View
    style={[
      styles.tile,
      {
        width: size,
        height: size,
        borderRadius: size / 4,
        backgroundColor: tint(iconTable[name].color, 0.12),
      },
      style,
    ]}
  >
    <Icon name={name} size={size * 0.625} weight="duotone" />
  </View>
);

const styles = StyleSheet.create({
  // Beside a long text it would shrink to a dot.
  picture: { flexShrink: 0 },
  tile: { justifyContent: 'center', alignItems: 'center' },
});
