import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Mountain from 'lucide-react-native/icons/mountain';
import { useState } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Press } from '@/components/ui/Press';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { CLASSIFICATION_COUNTRIES, type Country } from '@/lib/hills/countries';
import { type ClassificationSummary, completionOf, filterLists, listColour } from '@/lib/hills/listLibrary';
import { withOpacity } from '@/lib/ui/colour';
import { countWithNoun, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import type { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { ClassificationIcon } from './ClassificationIcon';
import { ProgressCards } from './ProgressCards';

const COUNTRIES = ['All', ...CLASSIFICATION_COUNTRIES] as const;

const goToClassification = ({ slug }: ClassificationSummary) =>
  navigation.push(`/classification/${encodeURIComponent(slug)}?from=fells&backLabel=Fells`);

interface Props extends Pick<ScrollViewProps, 'refreshControl'> {
  load: ReturnType<typeof useLoad<ClassificationSummary[]>>;
}

/** All hill lists with the user's progress. The user can search them and filter them by country. */
export function ListLibrary({ load: { value, isLoading, reload }, refreshControl }: Props) {
  const [country, setCountry] = useState<Country | 'All'>('All');
  const [text, setText] = useState('');
  if (!value) {
    if (isLoading) return <Spinner fills label="Loading the hill lists" />;
    return (
      <View style={styles.list}>
        <LoadFailureState
          message="The classification library could not be loaded. Check your connection and try again."
          onRetry={reload}
        />
      </View>
    );
  }
  const begun = value.filter(({ baggedFells }) => baggedFells > 0);
  const shown = filterLists(value, country, text);
  const reset = () => {
    setCountry('All');
    setText('');
  };
  return (
    <FlatList
      data={shown}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <ListCard list={item} />}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
      refreshControl={refreshControl}
      ListHeaderComponent={
        <View style={styles.top}>
          {begun.length > 0 && (
            <>
              <Text role="heading" style={styles.heading}>
                YOUR PROGRESS
              </Text>
              <ProgressCards lists={begun} onOpen={goToClassification} />
            </>
          )}
          <View style={styles.line}>
            <Text role="heading" style={styles.heading}>
              ALL CLASSIFICATIONS
            </Text>
            <Text style={styles.heading}>{countWithNoun(shown.length, 'LIST', 'LISTS')}</Text>
          </View>
          <ChipRow label="Countries">
            {COUNTRIES.map((name) => {
              const count = filterLists(value, name, '').length;
              return (
                <Chip
                  key={name}
                  label={name}
                  count={count}
                  spoken={`Show ${name === 'All' ? 'all' : name} classifications, ${countWithNoun(count, 'list')}`}
                  isOn={name === country}
                  onPress={() => setCountry(name)}
                />
              );
            })}
          </ChipRow>
          <SearchField
            label="Search classifications"
            placeholder="Search classifications…"
            clearLabel="Clear classification search"
            text={text}
            onChangeText={setText}
          />
        </View>
      }
      ListEmptyComponent={
        <EmptyState
          Icon={Mountain}
          title="No matching classifications"
          text="Try another country or search term."
          button={<Button kind="outline" label="Reset filters" onPress={reset} />}
        />
      }
    />
  );
}

function ListCard({ list }: { list: ClassificationSummary }) {
  const { title, description, isNational, baggedFells, totalFells, slug } = list;
  const colour = listColour(slug);
  const share = completionOf(list);
  return (
    <Press
      aria-label={`${title}, ${countWithNoun(totalFells, 'hill')}`}
      onPress={() => goToClassification(list)}
      style={styles.card}
    >
      <View style={[styles.icon, { backgroundColor: withOpacity(colour, 0.12) }]}>
        <ClassificationIcon classification={slug} size={34} />
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          {isNational && <Text style={styles.national}>NATIONAL</Text>}
        </View>
        {description !== '' && (
          <Text numberOfLines={2} look="note">
            {description}
          </Text>
        )}
        {baggedFells > 0 ? (
          <View style={styles.progress}>
            <ProgressBar share={share} colour={colour} />
            <Text style={[styles.figure, { color: colour }]}>
              {baggedFells}/{totalFells} · {roundHalfUp(share * 100)}%
            </Text>
          </View>
        ) : (
          <Text style={styles.figure}>{countWithNoun(totalFells, 'hill')}</Text>
        )}
      </View>
      <ChevronRight size={18} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: 10, padding: 16, paddingBottom: 40 },
  top: { gap: 12, paddingBottom: 6 },
  heading: { color: colours.muted, fontSize: 13, fontWeight: '700', letterSpacing: 1.1 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  icon: { width: 54, height: 54, borderRadius: 15, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 4 },
  title: { flexShrink: 1, color: colours.text, fontSize: 17, fontWeight: '700' },
  national: { color: colours.muted, fontSize: 11, fontWeight: '700', letterSpacing: 0.8 },
  progress: { gap: 6, paddingTop: 4 },
  figure: { color: colours.soft, fontSize: 14, fontWeight: '600' },
});
