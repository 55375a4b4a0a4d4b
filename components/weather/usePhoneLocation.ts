import { useRef, useState } from 'react';
import { getCurrentPositionWithTimeout } from '@/lib/position';
import type { WeatherPlace } from '@/lib/weather/places';
import { location } from '@/platform/location';
import { position } from '@/platform/position';

type WeatherLocationStatus = 'idle' | 'requesting' | 'granted' | 'denied' | 'error';

const UNNAMED = 'Your Location';

/** The phone's location, once the user has asked for it. */
export function usePhoneLocation() {
  const [status, setStatus] = useState<WeatherLocationStatus>('idle');
  const [place, setPlace] = useState<WeatherPlace | null>(null);
  /** The number of GPS fixes so far. Each one loads a new forecast, even at the same spot. */
  const [fixes, setFixes] = useState(0);
  const isRunning = useRef(false);

  async function find() {
    if (!(await location.requestPermission()).granted) return setStatus('denied');
    const { coords } = await getCurrentPositionWithTimeout('balanced');
    const { latitude: lat, longitude: lng } = coords;
    setPlace({ name: UNNAMED, lat, lng, metres: null });
    setFixes((count) => count + 1);
    setStatus('granted');
    const [named] = await position.placeNames(coords).catch(() => []);
    const name = named?.city || named?.district || named?.subregion || named?.name;
    if (name) setPlace({ name, lat, lng, metres: null });
  }

  async function requestLocation() {
    if (isRunning.current) return;
    isRunning.current = true;
    setStatus('requesting');
    await find().catch(() => setStatus('error'));
    isRunning.current = false;
  }
  return { status, place, fixes, requestLocation };
}
