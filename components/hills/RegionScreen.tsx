import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { SearchField } from '@/components/ui/SearchField';
import { loadRegion, orderRegionLists, type RegionCategory, type RegionPage } from '@/lib/hills/regionPage';
import { firstParam } from '@/lib/navigation/params';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { CategoryGridView } from './CategoryGridView';
import { RegionHeader } from './RegionHeader';

const goBack = () => navigation.backTo('/fells?view=region');

/** A walking region, with links to its hills by hill list, by area, or all together. */
export function RegionScreen() {
  const slug = firstParam(useLocalSearchParams().slug);
  const load = useLoad(slug, (signal) => loadRegion(slug, signal));
  return (
    <LoadedPage
      header={
        !load.value && <PageHeader title="All Regions" backLabel="Back to all regions" onBack={goBack} />
      }
      load={load}
      loading="Loading region…"
      failure="This region could not be loaded."
    >
      {(region) => <Region key={slug} slug={slug} region={region} />}
    </LoadedPage>
  );
}

function Region({ slug, region }: { slug: string; region: RegionPage }) {
  const [text, setText] = useState('');
  const open = (category: string) =>
    navigation.push(`/region/${encodeURIComponent(slug)}/${encodeURIComponent(category)}`);
  const openPart = ({ id }: RegionCategory) => open(id);
  const isFound = ({ name }: RegionCategory) => name.toLowerCase().includes(text.toLowerCase());
  const lists = orderRegionLists(slug, region.classifications).filter(isFound);
  const areas = region.areas.filter(isFound);
  return (
    <ScrollView keyboardShouldPersistTaps="handled">
      <RegionHeader slug={slug} region={region} onBack={goBack} />
      <View style={styles.page}>
        <SearchField
          label={`Search in ${region.name}`}
          placeholder={`Search in ${region.name}...`}
          clearLabel="Clear region search"
          text={text}
          onChangeText={setText}
        />
        {lists.length > 0 && <CategoryGridView title="By Classification" items={lists} onPress={openPart} />}
        {areas.length > 0 && <CategoryGridView title="By Area" items={areas} onPress={openPart} />}
        <Button label={`Browse All Fells in ${region.name}`} onPress={() => open('all')} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: 20, padding: 16, paddingBottom: 40 },
});
