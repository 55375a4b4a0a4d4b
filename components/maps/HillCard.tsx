import { useRouter } from 'expo-router';
import { View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Button } from '@/components/ui/Button';
import {
  classificationDisplayLabel,
  classificationLabelColor,
  collectFellClassTokens,
  orderFellClassificationTokens,
} from '@/lib/hills/classifications';
import type { MapFellFeature } from '@/lib/maps/features';
import { roundHalfUp } from '@/lib/ui/format';
import { MapCard } from './MapCard';
import { MapText } from './MapText';

interface Props {
  hill: MapFellFeature;
  onClose: () => void;
}

export function HillCard({ hill, onClose }: Props) {
  const router = useRouter();
  const { name, metres, slug } = hill.properties;
  const lists = orderFellClassificationTokens(collectFellClassTokens(hill.properties));
  return (
    <MapCard title={name} onClose={onClose}>
      <MapText style={{ color: '#94a3b8', fontSize: 15 }}>{roundHalfUp(Number(metres))} m</MapText>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 6 }}>
        {lists.map((list) => (
          <ClassificationPill
            key={list}
            size="sm"
            fell={{ name: classificationDisplayLabel(list) }}
            color={classificationLabelColor(list)}
          />
        ))}
      </View>
      {typeof slug === 'string' && (
        <Button
          label="Open hill page"
          onPress={() => router.push({ pathname: '/fell/[slug]', params: { slug } })}
        />
      )}
    </MapCard>
  );
}
