interface RouteGuide {
  slug: string;
  name: string;
  subtitle: string;
  region: string;
  grade: string;
  gradeColor: string;
  accentColor: string;
  picture: string;
  intro: string[];
  stats: Record<string, string>;
  waypoints: [name: string, dist: string, notes: string][];
  tips: [title: string, body: string][];
}

export const ROUTE_GUIDES: RouteGuide[] = [
  {
    slug: 'helvellyn-striding-edge',
    name: 'Helvellyn by Striding Edge',
    subtitle: 'The Lake District’s best-known ridge, up one side and down the other.',
    region: 'Lake District',
    grade: 'Strenuous',
    gradeColor: '#f87171',
    accentColor: '#fb923c',
    picture: 'helvellyn.dawn.clear',
    intro: [
      'A mile of narrow crest leads to England’s third-highest mountain. On a dry, still day it is an easy scramble above long drops; in wind or ice it is no place for walkers.',
    ],
    stats: {
      Distance: '14 km',
      Ascent: '890 m',
      Time: '6–7 h',
      Grade: 'Grade 1 scramble',
      Start: 'Glenridding',
      'OS Map': 'OL5',
    },
    waypoints: [
      ['Glenridding', 'Start', 'Car park by the beck. Follow the lane past the Travellers Rest.'],
      [
        'Hole-in-the-Wall',
        '4 km',
        'A stile in the long wall. The last good place to look at the weather and think again.',
      ],
      [
        'Striding Edge',
        '5 km',
        'Keep to the crest or take the path just below it on the right. The step down at the far end is the hardest move.',
      ],
      ['Helvellyn', '6 km', 'A wide top with a shelter in the shape of a cross.'],
      [
        'Red Tarn',
        '8 km',
        'Down by Swirral Edge, a second scramble and steep at first, and along the water.',
      ],
      ['Glenridding', '14 km', 'By the old mine road.'],
    ],
    tips: [
      [
        'Wind',
        'Above 30 mph on the tops, keep off both edges: Swirral Edge, on the way down, is narrow too. The broad path from Swirls, on the western side, goes up and down without them. If the wind rises while you are on the top, go north over White Side, where the old pony track leads down to Glenridding.',
      ],
      [
        'Winter',
        'The edges hold snow and ice until late spring, and then want an axe, crampons and practice with both. The fell-top assessors report daily from December to Easter.',
      ],
    ],
  },
  {
    slug: 'catbells',
    name: 'Catbells',
    subtitle: 'A small fell with a big view, and the first for many walkers.',
    region: 'Lake District',
    grade: 'Easy',
    gradeColor: '#4ade80',
    accentColor: '#22d3ee',
    picture: 'catbells.morning.clear',
    intro: [
      'Everything that makes the Lakes worth the journey, in three hours: a ridge, a lake below it, and a little rock.',
    ],
    stats: {
      Distance: '6 km',
      Ascent: '380 m',
      Time: '3 h',
      Grade: 'Easy',
      Start: 'Hawes End',
      'OS Map': 'OL4',
    },
    waypoints: [
      ['Hawes End', 'Start', 'Come by the launch from Keswick: parking is scarce.'],
      ['Skelgill Bank', '1 km', 'A first top, and the first view of the whole lake.'],
      [
        'Catbells',
        '2 km',
        'A short scramble over polished rock just below the summit. It is slippery when wet.',
      ],
      ['Hause Gate', '3 km', 'Turn left and down towards the lake.'],
      ['Hawes End', '6 km', 'Along the old road or by the shore.'],
    ],
    tips: [['Early or late', 'Between ten and three in summer you will queue at the rocks.']],
  },
  {
    slug: 'pen-y-fan',
    name: 'Pen y Fan and Corn Du',
    subtitle: 'The roof of southern Britain by a good path.',
    region: 'Bannau Brycheiniog',
    grade: 'Moderate',
    gradeColor: '#f59e0b',
    accentColor: '#f87171',
    picture: 'pen-y-fan.evening.clear',
    intro: [
      'A broad path climbs gently from the west; the northern side drops away in one great sweep of red rock and grass.',
    ],
    stats: { Distance: '7 km', Ascent: '450 m', Time: '3 h', Start: 'Pont ar Daf', 'OS Map': 'OL12' },
    waypoints: [
      ['Pont ar Daf', 'Start', 'Cross the stream and follow the made path.'],
      ['Bwlch Duwynt', '2 km', 'The windy pass, rightly named.'],
      ['Corn Du', '3 km', 'A flat top, a hundred metres off the path.'],
      ['Pen y Fan', '4 km', 'Keep back from the northern edge when it is windy.'],
    ],
    tips: [
      [
        'Clothing',
        'The path looks like a promenade and the top is a mountain: people are brought down cold every winter.',
      ],
    ],
  },
  {
    slug: 'ben-lomond',
    name: 'Ben Lomond',
    subtitle: 'The most southerly Munro, above Scotland’s largest loch.',
    region: 'Loch Lomond',
    grade: 'Moderate',
    gradeColor: '#f59e0b',
    accentColor: '#a78bfa',
    picture: 'ben-lomond.morning.clear',
    intro: [
      'A clear path all the way, and a view that widens with every hundred metres. The Ptarmigan ridge makes a rougher way back.',
    ],
    stats: { Distance: '12 km', Ascent: '990 m', Time: '5 h', Start: 'Rowardennan', 'OS Map': 'OL39' },
    waypoints: [
      ['Rowardennan', 'Start', 'The path begins behind the visitor centre.'],
      ['Sròn Aonaich', '3 km', 'Out of the trees, and easier for a while.'],
      ['Ben Lomond', '6 km', 'The summit ridge curves round a steep corrie. Stay on the path in mist.'],
    ],
    tips: [
      ['Midges', 'Still, grey evenings from June to August belong to them. Start early or wait for wind.'],
    ],
  },
];
