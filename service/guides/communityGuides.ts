export const COMMUNITY_GUIDES = [
  {
    id: 1,
    title: 'Skiddaw with a toddler in the carrier',
    category: 'Families',
    excerpt:
      'The Jenkin Hill path is wide and gentle as far as the monument. Turn round where it steepens, and nobody cries.',
    user: { name: 'Tom Fenwick' },
  },
  {
    id: 2,
    title: 'Five Munros from one bothy',
    category: 'Scotland',
    excerpt:
      'Carry the tent anyway: in June the bothy is full, and the best pitch is two hundred metres above it.',
    user: { name: 'Moira Strachan' },
  },
  {
    id: 3,
    title: 'The Mournes by bus',
    category: 'Without a car',
    excerpt: 'The summer rambler stops at every car park, so you can walk over the hills and not back.',
    user: { name: 'Declan Rooney' },
  },
];
