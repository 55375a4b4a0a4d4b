import { expect, it } from 'vitest';
import { normaliseMapFellFeatureCollection } from './features';
import { createHillView } from './hillsInView';

it('draws a hill by the first of its lists that are shown, with a dot for the others', () => {
  const fells = normaliseMapFellFeatureCollection({
    type: 'FeatureCollection',
    features: [
      {
        type: 'Feature',
        geometry: { type: 'Point', coordinates: [-3.17, 54.57] },
        // Catalogues name lists by token, by label or with a flag.
        properties: {
          name: 'Catbells',
          metres: 451,
          isWainwright: true,
          class2: 'Hewitt',
          class3: 'birkett',
        },
      },
    ],
  });
  const view = createHillView(fells);
  const drawn = (...hidden: string[]) =>
    view.shown({ bounds: [-4, 54, -3, 55], zoom: 14 }, new Set(hidden)).features[0]?.properties;
  expect(drawn()).toMatchObject({ displayClass: 'wainwright', class2: 'hewitt', class3: 'birkett' });
  expect(drawn('wainwright', 'birkett')).toMatchObject({
    displayClass: 'hewitt',
    class2: 'hewitt',
    class3: '',
  });
  expect(drawn('wainwright', 'birkett', 'hewitt')).toBeUndefined();
});
