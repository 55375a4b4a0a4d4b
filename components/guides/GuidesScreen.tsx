import BookOpen from 'lucide-react-native/icons/book-open';
import Bookmark from 'lucide-react-native/icons/bookmark';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { FocusedScreenMount } from '@/components/ui/FocusedScreenMount';
import { MenuRow } from '@/components/ui/MenuRow';
import { Rows } from '@/components/ui/Rows';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { Segments } from '@/components/ui/Segments';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { webApi } from '@/lib/api/address';
import { ApiError, apiJson } from '@/lib/api/client';
import { readCategories, readGuideSummary } from '@/lib/guides/indexRecords';
import { colours, readableAccent } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { CollectionsSection } from './CollectionsSection';
import { CommunitySection, createCommunityGuides } from './CommunitySection';
import { RegionsSection } from './RegionsSection';
import { createRouteGuides, RouteGuidesSection } from './RouteGuidesSection';

const GUIDE_SECTIONS = [
  { id: 'scarrowden', label: 'Scarrowden', color: '#a7c39c' },
  { id: 'regions', label: 'Regions', color: '#c084fc' },
  { id: 'community', label: 'Community', color: '#f59e0b' },
  { id: 'routes', label: 'Routes', color: '#fb923c' },
] as const;

type Section = (typeof GUIDE_SECTIONS)[number]['id'];

const GUIDE_TOPIC_COLOURS = ['#5d7a52', '#c084fc', '#f59e0b', '#f87171', '#fb923c', '#38bdf8'];

async function loadSummary(signal: AbortSignal) {
  const options = { signal, redirectOnUnauthorized: false };
  try {
    return readGuideSummary(await apiJson('/guides?mode=summary', options));
  } catch (error) {
    if (!(error instanceof ApiError) || error.status !== 404) throw error;
    return readCategories(await apiJson(webApi('/info-hub/categories'), options));
  }
}

export function GuidesScreen() {
  return (
    <FocusedScreenMount>
      <FontScaleLimit value={1.5}>
        <GuidesContent />
      </FontScaleLimit>
    </FocusedScreenMount>
  );
}

function GuidesContent() {
  const [section, setSection] = useState<Section>('scarrowden');
  const [topic, setTopic] = useState<string | null>(null);
  const [search, setSearch] = useState('');
  const [communityGuides] = useState(createCommunityGuides);
  const [routeGuides] = useState(createRouteGuides);
  const summary = useLoad('guides', loadSummary);
  const topics = summary.value?.topics ?? [];
  const colour = GUIDE_SECTIONS.find(({ id }) => id === section)?.color;
  return (
    <>
      <ScreenHeader
        icon={<BookOpen size={22} color={colours.leaf} />}
        title="Guides"
        showMessages
        showNotifications
      />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <Text style={styles.motto}>Knowledge for every walk</Text>
        <Rows>
          <MenuRow
            Icon={Bookmark}
            label="Saved Guides"
            spoken="Open Saved Guides"
            text="Your private reading list"
            onPress={() => navigation.push('/guides/saved')}
          />
        </Rows>
        <Segments
          options={GUIDE_SECTIONS.map(({ id, label }) => ({ key: id, label, spoken: `${label} guides` }))}
          chosen={topic ? null : section}
          colour={colour}
          onChoose={(key) => {
            setSection(key);
            setTopic(null);
          }}
        />
        {!summary.value && !summary.error && <View style={styles.topicsToCome} />}
        {topics.length > 0 && (
          <ChipRow label="Topics">
            {topics.map((name, index) => (
              <Chip
                key={name}
                label={name}
                spoken={`${name} topic`}
                colour={readableAccent(GUIDE_TOPIC_COLOURS[index % GUIDE_TOPIC_COLOURS.length]!)}
                isOn={name === topic}
                onPress={() => {
                  setSection('scarrowden');
                  setTopic(name === topic ? null : name);
                  setSearch('');
                }}
              />
            ))}
          </ChipRow>
        )}
        {section === 'scarrowden' && (
          <CollectionsSection summary={summary} topic={topic} search={search} setSearch={setSearch} />
        )}
        {section === 'regions' && <RegionsSection />}
        {section === 'community' && <CommunitySection guides={communityGuides} />}
        {section === 'routes' && <RouteGuidesSection guides={routeGuides} />}
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, padding: 16, paddingBottom: 40 },
  /** Keeps the search below in its place until the topics have loaded. */
  topicsToCome: { height: 48 },
  motto: { marginTop: -4, color: colours.muted, fontSize: 15 },
});
