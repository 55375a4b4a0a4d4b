import type { Database } from '../core/database';
import { walkerIds } from './people';

export function addGuides(database: Database) {
  const { rowan: user_id } = walkerIds(database);
  database.insert('saved_guides', {
    user_id,
    guide_path: '/guides/hill-skills/mountain-forecast',
    title: 'How to read a mountain forecast',
    excerpt: 'The valley may be warm and still while the summit is neither.',
    image: '/practice/pictures/great-gable.morning.clouds.jpg',
    guide_type: 'article',
    saved_at: '2026-12-12T18:20:00Z',
  });
  database.insert('saved_guides', {
    user_id,
    guide_path: '/guides/routes/helvellyn-striding-edge',
    title: 'Helvellyn by Striding Edge',
    excerpt: 'The Lake District’s best-known ridge, up one side and down the other.',
    image: '/practice/pictures/helvellyn.dawn.clear.jpg',
    guide_type: 'route',
    saved_at: '2026-12-28T20:05:00Z',
  });
}
