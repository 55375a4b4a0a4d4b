import Mountain from 'lucide-react-native/icons/mountain';
import RouteIcon from 'lucide-react-native/icons/route';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import {
  type AutoRouteAlternative,
  formatAutoRouteDuration,
  formatAutoRouteMetres,
} from '@/lib/routes/generation';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { fetchRoutePreview } from '@/lib/routes/routePreview';
import { textColourOn, withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

const MAX_FELLS = 3;

interface Props {
  alternative: AutoRouteAlternative;
  number: number;
  isSelected: boolean;
}

/** A suggested route. The selected one has a button to use it. */
export function AlternativeCard({ alternative, number, isSelected }: Props) {
  const { width, fontScale } = useWindowDimensions();
  const { id, name, reason, colour, distance, ascent, duration, fells } = alternative;
  const km = (distance / 1000).toFixed(1);
  const isCompact = width < 360 || fontScale >= 1.4;
  const more = fells.length - MAX_FELLS;
  return (
    <View
      style={[styles.card, isSelected && { borderColor: colour, backgroundColor: withOpacity(colour, 0.08) }]}
    >
      <Press
        role="radio"
        aria-checked={isSelected}
        aria-label={`${name}, ${km} kilometres`}
        onPress={() => routeGenerator.selectAutoRouteAlternative(id)}
        style={styles.inside}
      >
        <RouteShape alternative={alternative} />
        <View style={styles.head}>
          <View style={[styles.number, { backgroundColor: colour }]}>
            <Text maxFontSizeMultiplier={1} style={[styles.numberText, { color: textColourOn(colour) }]}>
              {number}
            </Text>
          </View>
          <View style={styles.texts}>
            <Text look="name">{name}</Text>
            {reason !== '' && <Text style={styles.reason}>{reason}</Text>}
          </View>
        </View>
        <View style={isCompact ? styles.column : styles.row}>
          <Text style={styles.metric}>{km} km</Text>
          <Text style={styles.metric}>{formatAutoRouteMetres(ascent)} ascent</Text>
          <Text style={styles.metric}>{formatAutoRouteDuration(duration)} estimated</Text>
        </View>
        {fells.length > 0 && (
          <View style={styles.row}>
            {fells.slice(0, MAX_FELLS).map((fell) => (
              <View key={fell.name} style={styles.fell}>
                <Mountain size={12} color={colours.leaf} />
                <Text style={styles.fellText}>
                  {fell.name}
                  {fell.metres > 0 && ` ${formatAutoRouteMetres(fell.metres)}`}
                </Text>
              </View>
            ))}
            {more > 0 && <Text look="tiny">+{more} more</Text>}
          </View>
        )}
      </Press>
      {isSelected && (
        <Button
          colour={colour}
          label="Use this route"
          spoken={`Use ${name}`}
          onPress={routeGenerator.acceptSuggestion}
        />
      )}
    </View>
  );
}

function RouteShape({ alternative }: { alternative: AutoRouteAlternative }) {
  const [picture, setPicture] = useState<string | 'failed' | null>(null);
  useEffect(() => {
    const controller = new AbortController();
    const show = (result: string) => !controller.signal.aborted && setPicture(result);
    setPicture(null);
    fetchRoutePreview(alternative, controller.signal).then(show, () => show('failed'));
    return () => controller.abort();
  }, [alternative]);
  return (
    <View
      accessible
      role="img"
      aria-label={`${alternative.name} Scarrowden map preview`}
      style={styles.preview}
    >
      {picture === null && <Spinner isIcon colour={colours.leaf} />}
      {picture === 'failed' && <RouteIcon size={24} color={colours.muted} />}
      {picture !== null && picture !== 'failed' && (
        <Picture
          source={{ uri: picture }}
          style={StyleSheet.absoluteFill}
          onError={() => setPicture('failed')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 12,
    padding: 12,
    borderRadius: 18,
    borderWidth: 1.5,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  inside: { gap: 10 },
  preview: {
    height: 112,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: '#161616',
  },
  head: { flexDirection: 'row', gap: 10 },
  number: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  numberText: { fontSize: 14, fontWeight: '900' },
  texts: { flex: 1, gap: 2 },
  reason: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  column: { gap: 4 },
  metric: { marginRight: 6, color: colours.soft, fontSize: 14, fontWeight: '700' },
  fell: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 9,
    paddingVertical: 4,
    borderRadius: 10,
    backgroundColor: 'rgba(134,166,123,0.14)',
  },
  fellText: { color: colours.soft, fontSize: 12, fontWeight: '600' },
});
