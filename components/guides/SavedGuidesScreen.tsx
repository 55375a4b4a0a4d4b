import Bookmark from 'lucide-react-native/icons/bookmark';
import Lock from 'lucide-react-native/icons/lock';
import { ScrollView, StyleSheet } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconTile } from '@/components/ui/IconTile';
import { Notice } from '@/components/ui/Notice';
import { PageHeader } from '@/components/ui/PageHeader';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { apiErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { savedGuideDestination } from '@/lib/guides/guidePaths';
import { normaliseSavedGuides, type SavedGuide } from '@/lib/guides/savedGuides';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { RefreshControl } from '@/platform/refreshControl';
import { SavedGuideCard } from './SavedGuideCard';

function openGuide({ guidePath, guideType }: SavedGuide) {
  const route = savedGuideDestination(guidePath, guideType);
  if (route) return navigation.push(`${route}${route.includes('?') ? '&' : '?'}from=saved-guides`);
  void dialog.tell('Guide unavailable', 'This saved guide does not have a supported app destination yet.');
}

export function SavedGuidesScreen() {
  const { value, error, isLoading, reload, change } = useLoad(
    'saved guides',
    async (signal) =>
      normaliseSavedGuides(
        asObject(await fetchJsonAsUser('/guides/saved', { signal, cache: 'no-store' })).guides,
      ),
    // The user may have removed a guide from the list while reading it.
    { reloadOnFocus: () => true },
  );
  const { count, more } = useShowMore(20);
  const removeGuide = useAction(
    async ({ guidePath }: SavedGuide) => {
      await requestAsUser('/guides/saved', jsonBody({ saved: false, guidePath }));
      change((before) => before.filter((guide) => guide.guidePath !== guidePath));
    },
    {
      failure: { title: 'Saved Guides', message: 'That guide could not be removed.' },
      skipsAlertOnceClosed: true,
    },
  );
  const guides = value ?? [];
  const failure =
    error !== undefined && `${apiErrorMessage(error, 'Saved Guides could not be loaded.')} Tap to retry.`;
  return (
    <FontScaleLimit value={1.5}>
      <PageHeader
        icon={<IconTile Icon={Bookmark} colour={colours.leaf} size={36} />}
        title="Saved Guides"
        subtitle="Private to you"
        SubtitleIcon={Lock}
        backLabel="Back to Guides"
        onBack={() => navigation.back('/guides')}
      />
      <ScrollView
        refreshControl={
          <RefreshControl
            refreshing={isLoading && value !== undefined}
            onRefresh={reload}
            tintColor={colours.leaf}
          />
        }
        contentContainerStyle={styles.content}
      >
        <Text style={styles.text}>
          Keep useful articles and route guides together, then come back when you have time to read or plan.
        </Text>
        {failure && (
          <Press aria-label={failure} onPress={reload}>
            <Notice kind="error" text={failure} />
          </Press>
        )}
        {!value && !error && <Spinner fills />}
        {value?.length === 0 && !error && (
          <EmptyState
            Icon={Bookmark}
            title="No saved guides yet"
            text="Choose Save for later on any guide and it will appear here."
            button={
              <Button kind="outline" label="Browse guides" onPress={() => navigation.push('/guides')} />
            }
          />
        )}
        {guides.slice(0, count).map((guide) => (
          <SavedGuideCard
            key={guide.guidePath}
            guide={guide}
            isBeingRemoved={removeGuide.busyWith?.[0].guidePath === guide.guidePath}
            isLocked={removeGuide.isBusy}
            onOpen={() => openGuide(guide)}
            onRemove={() => removeGuide.run(guide)}
          />
        ))}
        {guides.length > count && (
          <Button kind="outline" label="Show more" spoken="Show more saved guides" onPress={more} />
        )}
      </ScrollView>
    </FontScaleLimit>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: 14, padding: 16, paddingBottom: 40 },
  text: { color: colours.muted, fontSize: 15, lineHeight: 22 },
});
