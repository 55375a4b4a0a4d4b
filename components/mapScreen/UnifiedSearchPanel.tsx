import MapPin from 'lucide-react-native/icons/map-pin';
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { searchText } from '@/lib/hills/searchText';
import { flyTo } from '@/lib/mapScreen/mapCamera';
import { closeOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import {
  bestFellMatches,
  MAX_PLACES,
  type MapSearchResult,
  parseFellCatalogue,
  parsePlaceFeature,
} from '@/lib/mapScreen/search';
import { mapData } from '@/lib/maps/mapData';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { useLoad } from '@/lib/ui/useLoad';
import { useSearch } from '@/lib/ui/useSearch';
import { build } from '@/platform/build';
import { network } from '@/platform/network';
import { SheetBody } from './SheetBody';

const SEARCH_DEBOUNCE_MS = 320;
const QUICK = ['Catbells', 'Keswick', 'CA12'];
const TYPES = 'postcode,address,poi,place,locality,neighborhood,district';

async function findPlaces(text: string, signal: AbortSignal) {
  const token = mapData.getState().config?.mapboxToken;
  if (!token || !network.isOnline()) return [];
  const query = `country=gb,ie&types=${TYPES}&limit=${MAX_PLACES}&access_token=${encodeURIComponent(token)}`;
  const address = `${build.geocodingOrigin}/geocoding/v5/mapbox.places/${encodeURIComponent(text)}.json?${query}`;
  const options = { signal, timeoutMs: 8000, redirectOnUnauthorized: false };
  const { features } = asObject(await apiJson(address, options));
  const found = Array.isArray(features) ? features.slice(0, MAX_PLACES) : [];
  return found.map(parsePlaceFeature).filter((place) => place !== null);
}

/** The map's hills, or a list from the service while the map has none. */
function useFells() {
  const fellCatalogue = useStore(mapData, (data) => data.fells);
  const isOnline = useIsOnline();
  const { value, error, reload } = useLoad(`fells ${fellCatalogue !== null} ${isOnline}`, async (signal) => {
    if (fellCatalogue) return fellCatalogue;
    if (!isOnline) throw new Error('There are no hills on this phone');
    return apiJson(`${WEB_BASE_URL}/fells.geojson`, { signal, redirectOnUnauthorized: false });
  });
  return {
    fells: parseFellCatalogue(fellCatalogue ?? value),
    hasFailed: !fellCatalogue && error !== undefined,
    reload,
  };
}

/**
 * Searches for places. Without signal or the map's token nothing is found, so the search is repeated once both are
 * there.
 */
function usePlaces() {
  const search = useSearch({ ask: findPlaces, minLength: 1, waitMs: SEARCH_DEBOUNCE_MS });
  const isOnline = useIsOnline();
  const token = useStore(mapData, ({ config }) => config?.mapboxToken);
  const { retry } = search;
  useEffect(() => {
    if (isOnline && token) retry();
  }, [isOnline, token, retry]);
  return { ...search, isSearching: search.isSearching && isOnline && Boolean(token) };
}

function trouble(isOnline: boolean, noFells: boolean, noPlaces: boolean): string | null {
  if (noFells && !isOnline) return 'Download a map area while online to search hills here offline.';
  if (noFells && noPlaces) return 'Map search is temporarily unavailable.';
  if (noFells) return 'Fell search is unavailable; place results may still work.';
  return noPlaces ? 'Place search is unavailable; fell results still work.' : null;
}

export function UnifiedSearchPanel() {
  const isOnline = useIsOnline();
  const { fells, hasFailed, reload } = useFells();
  const search = usePlaces();
  const query = searchText(search.text.trim());
  const { isSearching } = search;
  // While a search is running, hide the places that were found for the previous text.
  const places = isOnline && !isSearching ? search.found : undefined;
  const results: MapSearchResult[] = query ? [...bestFellMatches(fells, query), ...(places ?? [])] : [];
  const notice = trouble(isOnline, hasFailed, isOnline && search.error !== undefined);
  return (
    <SheetBody>
      <Text style={styles.label}>SEARCH THE MAP</Text>
      <SearchField
        label="Search the map"
        placeholder="Try a fell, town or postcode"
        clearLabel="Clear map search"
        autoFocus
        maxLength={200}
        text={search.text}
        onChangeText={search.setText}
      />
      {!isOnline && !hasFailed && (
        <Text style={styles.quiet}>Searching saved hills. Town and postcode search needs a connection.</Text>
      )}
      {notice && (
        <View aria-live="polite" style={styles.notice}>
          <Text style={styles.noticeText}>{notice}</Text>
          <Press
            aria-label="Try map search again"
            style={styles.again}
            onPress={() => {
              if (hasFailed) reload();
              search.retry();
            }}
          >
            <Text style={styles.againText}>Try again</Text>
          </Press>
        </View>
      )}
      {results.length > 0 && (
        <View style={styles.results}>
          <Text style={styles.label}>RESULTS</Text>
          {results.map((result) => (
            <Result key={`${result.kind} ${result.name} ${result.lat} ${result.lng}`} result={result} />
          ))}
        </View>
      )}
      {isSearching && (
        <View aria-live="polite" style={styles.searching}>
          <Spinner isIcon colour={colours.leaf} />
          <Text style={styles.quiet}>Searching places…</Text>
        </View>
      )}
      {search.text !== '' && results.length === 0 && !isSearching && !notice && (
        <Card title="Nothing found yet" text="Check the spelling or try a nearby town or postcode." />
      )}
      {search.text === '' && (
        <Card
          title="A quick way back to your place"
          text="Search a summit, town, postcode or landmark and the map will take you straight there."
        >
          {QUICK.map((text) => (
            <Press
              key={text}
              aria-label={`Search for ${text}`}
              style={styles.chip}
              onPress={() => search.setText(text)}
            >
              <Text style={styles.chipText}>{text}</Text>
            </Press>
          ))}
        </Card>
      )}
    </SheetBody>
  );
}

/**
 * Moves the map to a result once the panel has slid out of view. The guard keeps the tap from also pressing the map.
 */
function flyToSearchResult({ kind, lng, lat }: MapSearchResult) {
  pressGuard.armSheetTouchGuard();
  closeOverlay(() => flyTo([lng, lat], kind === 'fell' ? 13 : 12, 800));
}

function Result({ result }: { result: MapSearchResult }) {
  const { kind, name } = result;
  const isFell = kind === 'fell';
  const colour = isFell ? '#86a67b' : '#38bdf8';
  const detail = isFell ? `${result.height}m · Fell` : result.subtext;
  return (
    <Press
      aria-label={isFell ? `${name}, ${result.height} metres, fell` : `${name}, ${detail}`}
      style={styles.result}
      onPress={() => flyToSearchResult(result)}
    >
      <IconTile Icon={isFell ? CairnIcon : MapPin} colour={colour} size={40} />
      <View style={styles.texts}>
        <Text numberOfLines={1} look="name">
          {name}
        </Text>
        <Text numberOfLines={2} style={styles.quiet}>
          {detail}
        </Text>
      </View>
      <Text style={[styles.badge, { color: colour, borderColor: withOpacity(colour, 0.35) }]}>
        {kind.toUpperCase()}
      </Text>
    </Press>
  );
}

const Card = ({ title, text, children }: { title: string; text: string; children?: ReactNode }) => (
  <View style={styles.card}>
    <Text look="name">{title}</Text>
    <Text style={styles.quiet}>{text}</Text>
    {children && <View style={styles.chips}>{children}</View>}
  </View>
);

const styles = StyleSheet.create({
  label: { color: colours.leaf, fontSize: 11, fontWeight: '700', letterSpacing: 1 },
  quiet: { color: colours.muted, fontSize: 13, lineHeight: 19 },
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 14,
    borderRadius: 14,
    backgroundColor: 'rgba(251,191,36,0.1)',
  },
  noticeText: { flex: 1, paddingVertical: 12, color: '#fde68a', fontSize: 13, lineHeight: 19 },
  again: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 14 },
  againText: { color: colours.warning, fontSize: 14, fontWeight: '700' },
  results: { gap: 6 },
  result: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 10,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.04)',
  },
  texts: { flex: 1, gap: 1 },
  badge: {
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 7,
    borderWidth: 1,
    fontSize: 10,
    fontWeight: '700',
    letterSpacing: 0.6,
  },
  searching: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 4 },
  card: { gap: 6, padding: 16, borderRadius: 16, backgroundColor: 'rgba(255,255,255,0.04)' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
  chip: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(56,189,248,0.12)',
  },
  chipText: { color: '#7dd3fc', fontSize: 14, fontWeight: '600' },
});
