import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FileUp from 'lucide-react-native/icons/file-up';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { loadRouteDialog } from '@/lib/routes/loadRouteDialog';
import type { HillFeatures } from '@/lib/routes/routeHills';
import { colours } from '@/lib/ui/theme';
import { useIsFocused } from '@/platform/screenFocus';
import { RouteLibrary } from './RouteLibrary';

interface Props {
  fells: HillFeatures | null;
  onImport: () => void;
}

/** Lets the user load a GPX file or a route from their library. */
export function LoadRouteSheet({ fells, onImport }: Props) {
  const { openDialog, error } = useStore(loadRouteDialog.state);
  // A modal covers every screen, and the user may have left the map before the routes arrive.
  const isInFront = useIsFocused();
  return (
    <>
      <BottomSheet
        visible={isInFront && openDialog === 'chooser'}
        title="Load route"
        subtitle="Choose how you want to add your route."
        closeLabel="Close load route options"
        onClose={loadRouteDialog.close}
        footer={<Button kind="quiet" label="Cancel" onPress={loadRouteDialog.close} />}
      >
        {error !== null && (
          <Text role="alert" style={styles.error}>
            {error}
          </Text>
        )}
        <Option
          Icon={FileUp}
          colour={colours.blue}
          title="Upload GPX"
          line="Select a GPX file from your phone"
          onPress={() => {
            loadRouteDialog.close();
            onImport();
          }}
        />
        <Option
          Icon={RouteIcon}
          colour={colours.leaf}
          title="Planned routes"
          line="Load one of your saved Scarrowden routes"
          onPress={loadRouteDialog.openLibrary}
        />
      </BottomSheet>
      <BottomSheet
        isList
        maxHeight="70%"
        visible={isInFront && openDialog === 'library'}
        title="Route library"
        subtitle="Load a planned or completed route onto the map"
        closeLabel="Close planned routes"
        onClose={loadRouteDialog.close}
      >
        <RouteLibrary fells={fells} />
      </BottomSheet>
    </>
  );
}

interface OptionProps {
  Icon: LucideIcon;
  colour: string;
  title: string;
  line: string;
  onPress: () => void;
}

function Option({ Icon, colour, title, line, onPress }: OptionProps) {
  return (
    <Press aria-label={`${title}. ${line}`} onPress={onPress} style={styles.option}>
      <IconTile Icon={Icon} colour={colour} size={44} />
      <View style={styles.texts}>
        <Text look="name">{title}</Text>
        <Text look="small">{line}</Text>
      </View>
      <ChevronRight size={18} color={colours.muted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  error: { color: colours.error, fontSize: 14, lineHeight: 20 },
  option: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 12,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.04)',
  },
  texts: { flex: 1, gap: 1 },
});
