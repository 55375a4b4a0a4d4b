import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import MapPinOff from 'lucide-react-native/icons/map-pin-off';
import Search from 'lucide-react-native/icons/search';
import { useState } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { EmptyState } from '@/components/ui/EmptyState';
import { FormScroll } from '@/components/ui/FormScroll';
import { PageHeader } from '@/components/ui/PageHeader';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit } from '@/components/ui/Text';
import { createKeptState, useKeptState } from '@/lib/ui/keptState';
import type { WeatherTab } from '@/lib/weather/forecast';
import { SUMMITS, type WeatherPlace } from '@/lib/weather/places';
import { navigation } from '@/platform/navigation';
import { PlaceForecast } from './PlaceForecast';
import { SummitSearch } from './SummitSearch';
import { usePhoneLocation } from './usePhoneLocation';
import { WeatherHeading } from './WeatherHeading';

/** Null means the phone's own location. */
const keptChoice = createKeptState<WeatherPlace | null>(null);
const keptTab = createKeptState<WeatherTab>('today');

export function WeatherScreen() {
  const phone = usePhoneLocation();
  const [chosen, setChosen] = useKeptState(keptChoice);
  const [isSearching, setSearching] = useState(false);
  const [tab, setTab] = useKeptState(keptTab);
  const [choiceCount, setChoices] = useState(0);

  function choose(place: WeatherPlace | null) {
    setChosen(place);
    setSearching(false);
    setTab('today');
    setChoices(choiceCount + 1);
  }
  const toggleSearch = () => setSearching(!isSearching);

  function pickMyLocation() {
    choose(null);
    if (!phone.place) void phone.requestLocation();
  }

  const place = chosen ?? (phone.status === 'granted' ? phone.place : null);
  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader title="Weather" onBack={() => navigation.back('/(tabs)/explore')} />
        <FormScroll contentContainerStyle={styles.content}>
          <WeatherHeading chosen={chosen} phone={phone} onSearch={toggleSearch} />
          <ChipRow label="Places">
            <Chip label="My Location" Icon={LocateFixed} isOn={chosen === null} onPress={pickMyLocation} />
            {SUMMITS.map((summit) => (
              <Chip
                key={summit.name}
                label={summit.name}
                isOn={summit === chosen}
                onPress={() => choose(summit)}
              />
            ))}
            <Chip role="checkbox" label="Search" Icon={Search} isOn={isSearching} onPress={toggleSearch} />
          </ChipRow>
          {isSearching && <SummitSearch onPick={choose} />}
          {place ? (
            <PlaceForecast
              place={place}
              id={`${place.lat},${place.lng} ${chosen ? '' : phone.fixes}`}
              choiceCount={choiceCount}
              tab={tab}
              setTab={setTab}
            />
          ) : (
            <NoPlace phone={phone} />
          )}
        </FormScroll>
      </KeyboardAvoidingView>
    </FontScaleLimit>
  );
}

/** Shown until there is a place. The app asks for the phone's location only when the user wants it. */
function NoPlace({ phone: { status, requestLocation } }: { phone: ReturnType<typeof usePhoneLocation> }) {
  if (status === 'requesting') return <Spinner fills showsLabel label="Accessing your location…" />;
  if (status === 'denied' || status === 'error') {
    return (
      <EmptyState
        Icon={MapPinOff}
        title={status === 'denied' ? 'Location access denied' : 'Could not get your location'}
        text="Select a summit from the chips above, or enable location in settings."
        button={<Button label="Try again" onPress={requestLocation} />}
      />
    );
  }
  return (
    <EmptyState
      Icon={LocateFixed}
      title="Choose a forecast location"
      text="Select a summit above, or use your location for nearby mountain weather."
      button={<Button Icon={LocateFixed} label="Use My Location" onPress={requestLocation} />}
    />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { flexGrow: 1, gap: 14, padding: 16, paddingBottom: 40 },
});
