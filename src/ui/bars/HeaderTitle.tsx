import { StyleSheet } from 'react-native';
import { NameLine } from '../rows/NameLine';

interface Props {
  /** Often the name of a record. */
  children?: string | number | null;
  tintColor?: string;
}

/** The title of a page. */
export const HeaderTitle = ({ children, tintColor: color }: Props) => (
  <NameLine isTitle name={children} style={[styles.text, { color }]} />
);

const styles = StyleSheet.create({ text: { fontSize: 17, fontWeight: 'bold' } });
