import type { Walker } from './content';

export interface DemonstrationReply {
  by: Walker;
  hoursAgo: number;
  text: string;
  photos?: string[];
  replies?: DemonstrationReply[];
}

export interface DemonstrationPost {
  by: Walker;
  hoursAgo: number;
  title: string;
  text: string;
  topics: string[];
  category?: string;
  hills?: string[];
  park?: string;
  /** Names of generated pictures. */
  photos?: string[];
  /** An attached GPX file: its name, and the hills on its route. */
  route?: { name: string; over: string[] };
  isPinned?: boolean;
  isLocked?: boolean;
  views: number;
  likedBy?: Walker[];
  helpfulFor?: Walker[];
  bookmarkedBy?: Walker[];
  replies?: DemonstrationReply[];
}

export const FORUM: DemonstrationPost[] = [
  {
    by: 'admin',
    hoursAgo: 24 * 60,
    title: 'Welcome: how this forum works',
    text: 'Ask anything about the hills, and answer as you would on a summit: kindly, and with what you know yourself.\n\nConditions change. Say when you were there, and don’t let somebody’s good day be your plan for a bad one.',
    topics: ['general-chat'],
    category: 'general',
    isPinned: true,
    isLocked: true,
    views: 2140,
    likedBy: ['rowan', 'moira', 'tom', 'sian', 'declan'],
    helpfulFor: ['tom', 'sian'],
  },
  {
    by: 'sian',
    hoursAgo: 2,
    title: 'Sharp Edge this weekend: dry enough?',
    text: 'Driving up on Friday night and hoping for Blencathra by the edge on Saturday. I have done Crib Goch twice, always dry. How greasy does the slate get after a day of rain, and where do people turn back if they don’t like the look of it?',
    topics: ['route-advice', 'safety'],
    category: 'route-advice',
    hills: ['Blencathra', 'Crib Goch'],
    park: 'Lake District',
    photos: ['blencathra.morning.clouds.3'],
    views: 86,
    likedBy: ['tom'],
    replies: [
      {
        by: 'rowan',
        hoursAgo: 1.6,
        text: 'It holds water for a day, and the crux is the one slab that stays wet longest. I would look at it from the tarn: if the rock shines, go up by Scales Fell instead and come back for it in June.',
        photos: ['blencathra.dawn.mist.1'],
        replies: [
          {
            by: 'sian',
            hoursAgo: 1.2,
            text: 'That is the kind of answer I hoped for. Scales Fell it is if it shines.',
            replies: [
              {
                by: 'rowan',
                hoursAgo: 0.8,
                text: 'Tell us how it went! I am on Skiddaw on Saturday and will wave.',
              },
            ],
          },
          {
            by: 'tom',
            hoursAgo: 1,
            text: 'The turning point is at the foot of the scramble. After that it is easier to go on.',
          },
        ],
      },
      {
        by: 'declan',
        hoursAgo: 0.5,
        text: 'Forecast says wind from the north-west, so the edge dries by noon.',
      },
    ],
  },
  {
    by: 'moira',
    hoursAgo: 7,
    title: 'A quiet round above Loch Lomond, with the file',
    text: 'Up Ben Lomond by the ridge that nobody takes, down by the path that everybody does. Six hours with a long lunch. There is a fence to cross at 600 m and a bog after it that has opinions about trail shoes.',
    topics: ['routes-gpx', 'hiking'],
    category: 'gpx-routes',
    hills: ['Ben Lomond'],
    photos: ['ben-lomond.dusk.clear.1', 'ben-lomond.morning.haze.2', 'ben-lomond.noon.clouds.5'],
    route: { name: 'ptarmigan-ridge-round.gpx', over: ['Ben Lomond'] },
    views: 154,
    likedBy: ['rowan', 'sian', 'declan'],
    helpfulFor: ['rowan', 'tom', 'declan'],
    bookmarkedBy: ['rowan'],
    replies: [
      {
        by: 'tom',
        hoursAgo: 5,
        text: 'Would two dogs manage the fence?',
        replies: [
          {
            by: 'moira',
            hoursAgo: 4.5,
            text: 'There is a stile a hundred metres to the left, with a dog gate.',
          },
        ],
      },
    ],
  },
  {
    by: 'tom',
    hoursAgo: 20,
    title: 'Lambing time: routes without sheep?',
    text: 'Both of mine are good on a lead, but I would sooner not disturb anybody until May. Which of the lower fells are mostly forest or moor? Anything within an hour of Penrith.',
    topics: ['dogs', 'route-advice'],
    category: 'route-advice',
    park: 'Lake District',
    views: 97,
    likedBy: ['moira', 'rowan'],
    replies: [
      {
        by: 'rowan',
        hoursAgo: 18,
        text: 'Whinlatter, any day. Waymarked, dry underfoot, and the café likes dogs better than people.',
      },
      {
        by: 'admin',
        hoursAgo: 15,
        text: 'Do look at the notices at the gates: some farms close a path for two weeks and open another.',
      },
    ],
  },
  {
    by: 'declan',
    hoursAgo: 31,
    title: 'Mourne Wall in a day: food and water',
    text: 'Thirty-odd kilometres and fifteen tops, in May. There is water at the Hare’s Gap if it has rained, and none after that until the Silent Valley. How much do you carry?',
    topics: ['hiking', 'gear-kit'],
    category: 'gear-kit',
    hills: ['Slieve Donard'],
    photos: ['slieve-donard.dawn.clear.2'],
    views: 201,
    likedBy: ['sian', 'moira'],
    helpfulFor: ['sian'],
    replies: [
      { by: 'sian', hoursAgo: 28, text: 'Two litres and a filter. And something salty after the tenth top.' },
    ],
  },
  {
    by: 'rowan',
    hoursAgo: 52,
    title: 'First wild camp: what I would leave at home next time',
    text: 'A chair, a second book, half the food. What I would take: a warmer hat, and a bag for everything that has to come down again.\n\nAbove the last wall, pitched late, gone early, and nobody could have told that I had been there.',
    topics: ['wild-camping', 'gear-kit'],
    category: 'gear-kit',
    hills: ['Haystacks', 'Great Gable'],
    park: 'Lake District',
    photos: ['great-gable.dusk.clear.4', 'haystacks.dawn.mist.2'],
    views: 388,
    likedBy: ['tom', 'moira', 'sian', 'declan', 'admin'],
    helpfulFor: ['sian', 'declan'],
    bookmarkedBy: ['sian'],
    replies: [
      { by: 'moira', hoursAgo: 50, text: 'The second book is for the tent in the rain. Keep the book.' },
      {
        by: 'tom',
        hoursAgo: 49,
        text: 'Which way were you facing for that picture?',
        replies: [
          { by: 'rowan', hoursAgo: 48, text: 'North-west, over the water, twenty minutes after sunset.' },
        ],
      },
    ],
  },
  {
    by: 'sian',
    hoursAgo: 76,
    title: 'Snow line on Pen y Fan',
    text: 'Patches from 700 m, soft by ten in the morning. The steps on the north side are iced over until the sun gets there: spikes in the bag, please.',
    topics: ['weather-conditions', 'safety'],
    category: 'weather',
    hills: ['Pen y Fan'],
    park: 'Brecon Beacons',
    photos: ['pen-y-fan.morning.snow.1'],
    views: 240,
    likedBy: ['declan'],
    helpfulFor: ['declan', 'rowan', 'tom'],
  },
  {
    by: 'moira',
    hoursAgo: 24 * 5,
    title: 'Ring ouzels on the way up',
    text: 'Two pairs in the gully by the upper sheepfold, singing over the wind. Go round rather than through: they nest low.',
    topics: ['wildlife-nature'],
    views: 119,
    likedBy: ['rowan', 'sian'],
  },
  {
    by: 'tom',
    hoursAgo: 24 * 8,
    title: 'Paper map or phone?',
    text: 'Both. But which do you look at first, and when did the other one save the day?',
    topics: ['navigation'],
    views: 512,
    likedBy: ['moira', 'declan', 'rowan'],
    replies: [
      {
        by: 'declan',
        hoursAgo: 24 * 7.8,
        text: 'Paper for the plan, phone for the mist. The phone has saved me twice, the map every time.',
      },
      {
        by: 'moira',
        hoursAgo: 24 * 7.5,
        text: 'A phone in a warm pocket lasts. A phone in a cold hand does not.',
      },
    ],
  },
  {
    by: 'declan',
    hoursAgo: 24 * 12,
    title: 'Running the Donard horseshoe before work',
    text: 'Up by the Glen River, round by the wall, down in time for the bus. Anyone on a Tuesday?',
    topics: ['running'],
    hills: ['Slieve Donard'],
    views: 73,
    likedBy: ['sian'],
  },
];
