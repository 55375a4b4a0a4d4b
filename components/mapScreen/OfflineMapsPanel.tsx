import Download from 'lucide-react-native/icons/download';
import MapIcon from 'lucide-react-native/icons/map';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { mapStyle } from '@/lib/mapScreen/mapStyle';
import { chooseCustomOfflineArea } from '@/lib/mapScreen/offlineAreaSelection';
import { SATELLITE } from '@/lib/maps/builtInStyles';
import { mapData } from '@/lib/maps/mapData';
import { OFFLINE_REGION_PRESETS, savedAreas } from '@/lib/offline/savedAreas';
import { colours } from '@/lib/ui/theme';
import { LayerSwitch } from './LayerSwitch';
import { OfflineRegionRow } from './OfflineRegionRow';
import { SavedAreaRow } from './SavedAreaRow';
import { SheetBody } from './SheetBody';
import { useVisibleMapStyle } from './useVisibleMapStyle';

const SATELLITE_REASON =
  'Satellite imagery cannot be saved for offline use. Close this panel and choose a Scarrowden map style before downloading an area.';
const LOADING_REASON = 'The map style is still loading. Downloads will be available in a moment.';

export function OfflineMapsPanel() {
  const { packs, hillPacks, error, starting, includePhotos } = useStore(savedAreas);
  const activeStyleId = useStore(mapStyle, (style) => style.activeStyleId);
  const published = useStore(mapData, ({ config }) => config?.styles);
  const activeStyleName = published?.find(({ id }) => id === activeStyleId)?.name ?? 'this map style';
  const activePackName = useVisibleMapStyle().pack?.name;
  const downloadDisabledReason =
    activeStyleId === SATELLITE ? SATELLITE_REASON : activeStyleId ? null : LOADING_REASON;
  const canDownloadAreas = downloadDisabledReason === null;
  const colour = canDownloadAreas ? colours.leaf : colours.faint;
  return (
    <SheetBody>
      <View style={styles.intro}>
        <WifiOff size={20} color={colours.leaf} />
        <Text style={styles.introText}>
          Saved areas load first wherever they cover the map—even with weak signal. Live details outside them
          still load when connected. You can carry on planning while an area saves; Android will show progress
          in the background.
        </Text>
      </View>
      <LayerSwitch
        Icon={Download}
        label="Save hill photos too"
        accent="#86a67b"
        text="Hill pages and classifications are saved for your area, including Tumps. Photos are optional: up to 100 MB extra per area. Large or unavailable photos are skipped."
        isOn={includePhotos}
        onChange={(next) => savedAreas.setState({ includePhotos: next })}
      />
      <Text style={styles.quiet}>
        Keep the app open while hill pages save. If interrupted, resume below without downloading the map
        again.
      </Text>
      <Text style={styles.label}>DOWNLOAD AN AREA</Text>
      {downloadDisabledReason && (
        <Text role="alert" style={styles.reason}>
          {downloadDisabledReason}
        </Text>
      )}
      <Press
        disabled={starting.length > 0 || !canDownloadAreas}
        onPress={chooseCustomOfflineArea}
        style={styles.custom}
      >
        <MapIcon size={22} color={colour} />
        <View style={styles.texts}>
          <Text look="name">Choose a custom area</Text>
          <Text style={styles.quiet}>
            {canDownloadAreas
              ? 'Position a square on the map, then download it.'
              : 'Switch to a Scarrowden map style first.'}
          </Text>
        </View>
        <Download size={20} color={colour} />
      </Press>
      <Text style={styles.label}>POPULAR REGIONS · INCLUDES A BUFFER</Text>
      {OFFLINE_REGION_PRESETS.map((region) => (
        <OfflineRegionRow
          key={region.id}
          region={region}
          activeStyleId={activeStyleId}
          activeStyleName={activeStyleName}
          canDownloadAreas={canDownloadAreas}
          activePackName={activePackName}
        />
      ))}
      {packs.length > 0 && (
        <>
          <Text style={styles.label}>SAVED AREAS</Text>
          {packs.map((pack) => (
            <SavedAreaRow
              key={pack.name}
              pack={pack}
              hills={hillPacks.find(({ name }) => name === pack.name)}
              isInUse={pack.name === activePackName}
            />
          ))}
        </>
      )}
      {error && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      <Text style={styles.quiet}>
        Storage use depends on the selected map style, tile detail and region. The app shows measured usage
        once downloading begins. Default offline zoom is 7–14; very large regions may use zoom 13 or 12. You
        can remove an area whenever you need space.
      </Text>
    </SheetBody>
  );
}

const styles = StyleSheet.create({
  intro: {
    flexDirection: 'row',
    gap: 12,
    padding: 14,
    borderRadius: 16,
    backgroundColor: 'rgba(134,166,123,0.1)',
  },
  introText: { flex: 1, color: colours.soft, fontSize: 13, lineHeight: 19 },
  label: { color: colours.leaf, fontSize: 11, fontWeight: '700', letterSpacing: 1 },
  reason: {
    padding: 12,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: 'rgba(251,191,36,0.1)',
    color: '#fde68a',
    fontSize: 13,
    lineHeight: 19,
  },
  error: { color: colours.error, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  custom: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 14,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(134,166,123,0.35)',
    backgroundColor: 'rgba(134,166,123,0.08)',
  },
  texts: { flex: 1 },
  quiet: { color: colours.muted, fontSize: 13, lineHeight: 18 },
});
