import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { IconTile } from './IconTile';
import { Text } from './Text';

interface Props {
  Icon: LucideIcon;
  colour: string;
  title: string;
  paragraphs: string[];
}

/** The icon, title and text of a sheet that tells the user something. */
export function SheetMessage({ Icon, colour, title, paragraphs }: Props) {
  return (
    <>
      <IconTile Icon={Icon} colour={colour} />
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {paragraphs.map((paragraph) => (
        <Text key={paragraph} style={styles.text}>
          {paragraph}
        </Text>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  title: { color: colours.text, fontSize: 22, fontWeight: '800' },
  text: { color: colours.soft, fontSize: 16, lineHeight: 23 },
});
