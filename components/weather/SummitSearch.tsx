import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { useScrollIntoView } from '@/components/ui/FormScroll';
import { MenuRow } from '@/components/ui/MenuRow';
import { Rows } from '@/components/ui/Rows';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { colours } from '@/lib/ui/theme';
import { useSearch } from '@/lib/ui/useSearch';
import { formatMetres } from '@/lib/weather/forecast';
import { findHills, type WeatherPlace } from '@/lib/weather/places';

const SEARCH_DEBOUNCE_MS = 350;
const MAX_SHOWN = 8;

export function SummitSearch({ onPick }: { onPick: (hill: WeatherPlace) => void }) {
  const { text, found, isSearching, error, setText, retry } = useSearch({
    ask: findHills,
    waitMs: SEARCH_DEBOUNCE_MS,
  });
  // Scrolls the results into view, because the keyboard would cover them on a small phone.
  const panel = useScrollIntoView(found ? String(found.length) : null);
  return (
    <View ref={panel} style={styles.panel}>
      <SearchField
        autoFocus
        label="Search for a mountain"
        placeholder="Helvellyn, Ben Nevis, Snowdon…"
        text={text}
        onChangeText={setText}
        isSearching={isSearching}
        hasFailed={error !== undefined}
      />
      {error !== undefined && (
        <>
          <Text role="alert" style={styles.error}>
            {apiErrorMessage(error, 'Summit search could not be loaded.')}
          </Text>
          <Button
            kind="outline"
            size="small"
            label="Try again"
            spoken="Retry summit search"
            onPress={retry}
          />
        </>
      )}
      {found?.length === 0 && !isSearching && <Text style={styles.none}>No summits found.</Text>}
      {found && found.length > 0 && (
        <Rows>
          {found.slice(0, MAX_SHOWN).map((hill) => (
            <MenuRow
              key={`${hill.name} ${hill.lat} ${hill.lng}`}
              Icon={Mountain}
              label={hill.name}
              text={hill.metres ? (formatMetres(hill.metres) ?? undefined) : undefined}
              onPress={() => onPick(hill)}
            />
          ))}
        </Rows>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 10 },
  error: { color: colours.error, fontSize: 14, lineHeight: 20 },
  none: { color: colours.muted, fontSize: 15 },
});
