import { expect, test, vi } from 'vitest';
import { location } from '@/platform/location.node';
import { locateUser } from './locate';
import { flyTo, setMapHandle } from './mapCamera';

test('a late position does not take the map away from a place that was chosen since', async () => {
  vi.useFakeTimers();
  const move = vi.fn();
  setMapHandle({ move } as never);
  const closeSecondMap = setMapHandle({ move: vi.fn() } as never);
  closeSecondMap();
  vi.spyOn(location, 'currentPosition').mockImplementation(async () => {
    flyTo([-4, 57], 13, 0);
    return { coords: { longitude: -3.1, latitude: 54.6 } } as never;
  });
  void locateUser();
  await vi.runAllTimersAsync();
  expect(move.mock.calls).toMatchObject([[{ center: [-4, 57] }]]);
});
