import { expect, it, vi } from 'vitest';
import { location } from './location.web';
import { position } from './position.web';

const HERE = { timestamp: 1, coords: { latitude: 54.45, longitude: -3.21, accuracy: 9 } };

it('finds a computer that nobody moves, though the browser has no news of it', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state: 'granted' }) },
    geolocation: {
      getCurrentPosition(
        tell: (fix: typeof HERE) => void,
        fail: (error: { message: string }) => void,
        { maximumAge = 0, timeout }: PositionOptions,
      ) {
        if (maximumAge > 0) tell(HERE);
        else if (timeout) setTimeout(fail, timeout, { message: 'Timeout expired' });
      },
    },
  });
  expect(await location.requestPermission()).toMatchObject({ granted: true });
  const found = position.current();
  await vi.advanceTimersByTimeAsync(5000);
  expect((await found).coords).toMatchObject({ latitude: 54.45, longitude: -3.21 });
  vi.useRealTimers();
});
