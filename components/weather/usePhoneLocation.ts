import { singleFlight } from '@/lib/async';
import { getCurrentPositionWithTimeout } from '@/lib/position';
import { createKeptState, useKeptState } from '@/lib/ui/keptState';
import type { WeatherPlace } from '@/lib/weather/places';
import { location } from '@/platform/location';
import { position } from '@/platform/position';

type WeatherLocationStatus = 'idle' | 'requesting' | 'granted' | 'denied' | 'error';

const UNNAMED = 'Your Location';

const keptStatus = createKeptState<WeatherLocationStatus>('idle');
const keptPlace = createKeptState<WeatherPlace | null>(null);
/** The number of GPS fixes so far. Each one loads a new forecast, even at the same spot. */
const keptFixes = createKeptState(0);

/** One request at a time: the name of a place may arrive late, and would replace a newer position. */
const runAlone = singleFlight((request: () => Promise<void>) => request());

/** The phone's location, once the user has asked for it. */
export function usePhoneLocation() {
  const [status, setStatus] = useKeptState(keptStatus);
  const [place, setPlace] = useKeptState(keptPlace);
  const [fixes, setFixes] = useKeptState(keptFixes);

  async function find() {
    if (!(await location.requestPermission()).granted) return setStatus('denied');
    const { coords } = await getCurrentPositionWithTimeout('balanced');
    const { latitude: lat, longitude: lng } = coords;
    setPlace({ name: UNNAMED, lat, lng, metres: null });
    setFixes(fixes + 1);
    setStatus('granted');
    const [named] = await position.placeNames(coords).catch(() => []);
    const name = named?.city || named?.district || named?.subregion || named?.name;
    if (name) setPlace({ name, lat, lng, metres: null });
  }

  const requestLocation = () =>
    runAlone(async () => {
      setStatus('requesting');
      await find().catch(() => setStatus('error'));
    });
  return { status, place, fixes, requestLocation };
}
