/** Builds a flag emoji from its code points, because editors drop the invisible characters in it. */
const flagOf = (letters: string) =>
  String.fromCodePoint(0x1f3f4, ...[...letters].map((letter) => 0xe0000 + letter.charCodeAt(0)), 0xe007f);
const SCOTLAND = flagOf('gbsct');
const WALES = flagOf('gbwls');

/** One rung of a ladder. It is reached at a number of miles, of metres, or of activities or summits. */
export type Milestone<Key extends string = 'miles' | 'metres' | 'count'> = Record<Key, number> & {
  label: string;
  icon: string;
  desc: string;
};

type Rung = [threshold: number, icon: string, label: string, desc: string];

const ladder = <Key extends string>(key: Key, rungs: Rung[]) =>
  rungs.map(([threshold, icon, label, desc]) => ({ [key]: threshold, label, icon, desc }) as Milestone<Key>);

export const DISTANCE_LADDER = ladder('miles', [
  [10.5, '🏞️', 'Length of Windermere', "You could swim the length of England's largest lake"],
  [21, '🌊', 'English Channel Width', "You've crossed the English Channel and back"],
  [26.2, '🏃', 'A Marathon', '26.2 miles — the classic distance'],
  [54, '🎪', 'London to Brighton', 'Capital to Seaside — the iconic long walk'],
  [73, '🏔️', 'Cumbria Way', 'Coast to coast through the heart of Lakeland'],
  [84, '🧱', "Hadrian's Wall Path", "Edge to edge along Rome's greatest northern barrier"],
  [96, SCOTLAND, 'West Highland Way', "Scotland's most iconic long-distance route"],
  [190, '⛰️', 'Coast to Coast', 'The famous cross-England walk'],
  [215, '🌉', 'River Thames', "Source to sea along England's greatest river"],
  [268, '🌿', 'Pennine Way', 'The spine of England, summit to summit'],
  [500, '🎵', 'Five Hundred Miles', 'Five hundred miles under your boots'],
  [600, '🇬🇧', 'Length of UK', 'Top to bottom, straight line distance'],
  [874, '🛤️', "Land's End to John o' Groats", 'The ultimate British walking challenge'],
  [1000, '🎶', 'A Thousand Miles', 'A thousand miles under your boots'],
  [2190, '🌲', 'Appalachian Trail', 'The legendary American long trail'],
  [2650, '🏕️', 'Pacific Crest Trail', 'Mexico to Canada along the backbone of the west'],
  [4000, '🌿', 'Amazon River', "The full length of the world's greatest river"],
  [5500, '🐉', 'Great Wall of China', 'All the way along the greatest wall ever built'],
  [24901, '🌍', 'Around the Earth', 'One full circumnavigation of the globe'],
  [238855, '🌕', 'To the Moon', 'One giant walk for mankind'],
]);

export const ASCENT_LADDER = ladder('metres', [
  [978, '🏔️', 'Scafell Pike', "England's highest peak"],
  [1085, WALES, 'Snowdon', 'The summit of Wales'],
  [1345, SCOTLAND, 'Ben Nevis', 'The roof of the British Isles'],
  [4808, '⛷️', 'Mont Blanc', "The Alps' great white summit"],
  [5895, '🌋', 'Kilimanjaro', 'The roof of Africa'],
  [8849, '🏔️', 'Everest', 'The top of the world — once'],
  [17698, '🥇', 'Everest × 2', "You've climbed Everest's height twice over"],
  [44245, '🔥', 'Everest × 5', 'Five Everests. Legendary.'],
  [88490, '⚡', 'Everest × 10', 'Ten times the highest mountain on Earth'],
  [100000, '🚀', 'Edge of Space', 'Kármán line — where space begins'],
]);

export const ACTIVITIES_LADDER = ladder('count', [
  [1, '👣', 'First Steps', 'Every adventure starts with one walk'],
  [5, '🌱', 'Getting Started', 'Five down, a lifetime to go'],
  [10, '⭐', 'Trailblazer', "Double digits — you're finding your stride"],
  [25, '📍', 'Route Collector', 'A quarter century of adventures'],
  [50, '🥾', 'Seasoned Walker', 'Fifty walks — your boots know the ropes'],
  [100, '🎯', 'Century Club', 'One hundred adventures and counting'],
  [200, '🗺️', 'Dedicated Explorer', 'Two hundred — you live for the hills'],
  [365, '🏆', 'A Year of Adventures', 'One walk for every day of the year'],
  [500, '👑', 'Elite Wanderer', 'Five hundred. You are the mountain.'],
]);

export const SUMMITS_LADDER = ladder('count', [
  [1, '🎉', 'First Summit', 'Your very first fell — the beginning'],
  [10, '🌄', 'Peak Explorer', 'Ten unique summits in the bag'],
  [25, '🏔️', 'Fell Walker', 'A quarter century of unique peaks'],
  [50, '⛰️', 'Summit Seeker', 'Fifty unique mountains. Impressive.'],
  [100, '🎖️', 'Century Summiter', 'One hundred unique peaks — elite territory'],
  [214, '📖', 'Wainwright Complete', 'All 214 Wainwright fells — the classic round'],
  [282, SCOTLAND, 'Munro Bagger', 'All 282 Scottish Munros — legendary'],
  [500, '👑', 'Elite Collector', 'Five hundred summits. You are the fell.'],
]);
