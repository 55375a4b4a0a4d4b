import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import MapPin from 'lucide-react-native/icons/map-pin';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MenuRow } from '@/components/ui/MenuRow';
import { Press } from '@/components/ui/Press';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { REGION_GROUPS, type RegionGroup } from '@/lib/hills/walkingRegions';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

export function RegionsSection() {
  return (
    <>
      <Text style={styles.text}>Open a country to browse all 38 Scarrowden walking areas.</Text>
      {REGION_GROUPS.map((group) => (
        <Country key={group.id} group={group} />
      ))}
    </>
  );
}

function Country({ group: { label, color, regions } }: { group: RegionGroup }) {
  const [isOpen, setOpen] = useState(false);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <Rows>
      <Press
        aria-label={`${isOpen ? 'Collapse' : 'Expand'} ${label} guide regions`}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.head}
      >
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.text}>{regions.length}</Text>
        <Chevron size={20} color={colours.muted} />
      </Press>
      {isOpen &&
        regions.map(({ slug, name, description, color: colour }) => (
          <MenuRow
            key={slug}
            Icon={MapPin}
            colour={colour}
            label={name}
            spoken={`Open ${name} guide`}
            text={description}
            onPress={() => navigation.push(`/guides/regions/${slug}`)}
          />
        ))}
    </Rows>
  );
}

const styles = StyleSheet.create({
  text: { color: colours.muted, fontSize: 15, lineHeight: 21 },
  head: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  dot: { width: 12, height: 12, borderRadius: 6 },
  label: { flex: 1, color: colours.text, fontSize: 17, fontWeight: '700' },
});
