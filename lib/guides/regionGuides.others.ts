import { regionGuide } from './regionGuideText';

export const OTHER_GUIDES = {
  scotland: regionGuide({
    name: 'Scotland',
    subtitle:
      'From city crags to the roof of Britain — more high ground than the rest of the islands together.',
    highlights: [
      ['Highest Point', 'Ben Nevis — 1,345m'],
      ['Best Months', 'May, June, September'],
      ['Hill Lists', 'Munros, Corbetts, Grahams'],
      ['Munros', '282 mountains'],
      ['Famous Walk', 'West Highland Way'],
      ['Nearest Towns', 'Fort William / Aviemore'],
    ],
    about: [
      'West of the Great Glen the mountains stand apart, steep and close to the sea. The Cairngorms are one high plateau, arctic in winter, and in the south long green hills roll down to the Border.',
      'The list that started all lists is Sir Hugh Munro’s of 1891: the mountains above 3,000 feet. Almost all land is open to walkers who treat it well. Ask about deer stalking from August to October.',
    ],
    quote:
      '“My heart’s in the Highlands, my heart is not here, my heart’s in the Highlands a-chasing the deer.”',
    quoteAuthor: 'Robert Burns',
    legacyTitle: 'Highland Heritage',
    legacyCards: [
      [
        '282 Munros',
        'Above 3,000 feet',
        'Sir Hugh Munro drew up his tables in 1891. Thousands of walkers have finished them since.',
      ],
      [
        'West Highland Way',
        'Open since 1980',
        'Scotland’s first long trail runs 154 km from Milngavie by Loch Lomond to Fort William.',
      ],
      [
        'Bothies',
        'Open to everybody',
        'Simple shelters in lonely places, looked after by volunteers. Leave them better than you found them.',
      ],
    ],
    routes: [
      [
        'Ben Nevis, Mountain Track',
        17,
        '1,350',
        'Strenuous',
        'A long, well-made path to Britain’s summit, often under snow until June.',
      ],
      ['Ben Lomond', 12, '990', 'Moderate', 'The most southerly Munro, up from the loch by a clear path.'],
      [
        'Arthur’s Seat',
        5,
        '250',
        'Easy',
        'An old volcano in the middle of Edinburgh, with the whole city below.',
      ],
      [
        'Aonach Eagach',
        9,
        '1,100',
        'Expert',
        'The narrowest ridge on the mainland: hours of scrambling with no way off.',
      ],
    ],
  }),
  wales: regionGuide({
    name: 'Wales',
    subtitle: 'Sharp peaks in the north, broad red ridges in the south — and a castle at the foot of each.',
    highlights: [
      ['Highest Point', 'Yr Wyddfa — 1,085m'],
      ['Best Months', 'May – September'],
      ['Hill Lists', 'Nuttalls, Hewitts'],
      ['Welsh 3000s', '15 summits'],
      ['Known For', 'Scrambles and ridges'],
      ['Nearest Towns', 'Betws-y-Coed / Brecon'],
    ],
    about: [
      'Eryri packs most of the high mountains into the north-west, rocky and close together. Bannau Brycheiniog, in the south, rises in long waves of red sandstone with steep northern faces.',
      'The Welsh 3000s are the fifteen mountains above 3,000 feet, which strong walkers link up in one long day. Between north and south lie miles of quiet hills that hardly anybody visits.',
    ],
    quote:
      '“Oh, the wild hills of Wales, the land of old renown and of wonder, the land of Arthur and Merlin!”',
    quoteAuthor: 'George Borrow',
    legacyTitle: 'Welsh Heritage',
    legacyCards: [
      [
        'Wales Coast Path',
        'Open since 2012',
        'The path follows the whole coast of the country, some 1,400 km from Chester to Chepstow.',
      ],
      [
        'Offa’s Dyke',
        'An eighth-century bank',
        'The national trail beside it crosses the border more than twenty times between two seas.',
      ],
      [
        'Adam and Eve',
        'On Tryfan’s summit',
        'Two tall blocks a stride apart. Anyone who steps from one to the other is said to have the freedom of Tryfan.',
      ],
    ],
    routes: [
      [
        'Yr Wyddfa, Llanberis Path',
        14,
        '975',
        'Moderate',
        'The longest and gentlest way up, beside the mountain railway.',
      ],
      ['Pen y Fan', 7, '450', 'Moderate', 'A made path from Pont ar Daf to the highest top of the south.'],
      [
        'Cadair Idris, Minffordd Path',
        10,
        '870',
        'Challenging',
        'Steep woods, a dark lake in a great hollow, and the rim above it.',
      ],
      [
        'Tryfan, North Ridge',
        5,
        '620',
        'Expert',
        'Hands on rock from the road to the top, with the path yours to find.',
      ],
    ],
  }),
  'northern-ireland': regionGuide({
    name: 'Northern Ireland',
    subtitle:
      'Granite mountains above the sea, glens to the north — and a dry-stone wall over fifteen summits.',
    highlights: [
      ['Highest Point', 'Slieve Donard — 850m'],
      ['Best Months', 'April – September'],
      ['Mournes', '570 km² protected'],
      ['Hill Lists', 'Marilyns, Hewitts'],
      ['Famous Walk', 'The Mourne Wall'],
      ['Nearest Towns', 'Newcastle / Ballycastle'],
    ],
    about: [
      'The Mournes stand close together at the edge of the Irish Sea, steep granite with tors on top. The Sperrins are wide and boggy, and the Antrim plateau breaks off in cliffs above nine green glens.',
      'Most walkers begin with Slieve Donard and come back for the rest of the Mournes. There are fewer rights of way than in England: keep to waymarked paths and ask where there is none.',
    ],
    quote:
      '“For all that I found there, I might as well be where the Mountains o’ Mourne sweep down to the sea.”',
    quoteAuthor: 'Percy French',
    legacyTitle: 'Ulster Heritage',
    legacyCards: [
      [
        'The Mourne Wall',
        'Built 1904 to 1922',
        'It was built to keep cattle away from Belfast’s water, and crosses fifteen summits on its way round.',
      ],
      [
        'Giant’s Causeway',
        'Some 40,000 columns',
        'The coast path from Portstewart to Ballycastle leads past these six-sided steps of basalt.',
      ],
      [
        'Brandy Pad',
        'A smugglers’ road',
        'Ponies once carried goods from the coast across the Mournes by night. It is a fine path by day.',
      ],
    ],
    routes: [
      [
        'Slieve Donard, Glen River',
        9,
        '850',
        'Challenging',
        'From the sea front at Newcastle through pines to the wall and the top.',
      ],
      [
        'Slieve Binnian',
        11,
        '700',
        'Moderate',
        'Granite tors along a high crest, and the way back by two lakes.',
      ],
      [
        'Cuilcagh Boardwalk',
        14,
        '500',
        'Moderate',
        'Over blanket bog on boards, then several hundred steps to the plateau.',
      ],
      [
        'Slemish',
        2,
        '180',
        'Easy',
        'A short steep climb on the hill where Saint Patrick is said to have herded sheep.',
      ],
    ],
  }),
  'republic-of-ireland': regionGuide({
    name: 'Republic of Ireland',
    subtitle: 'Mountains round the rim and bog in the middle — with the Atlantic at the end of most views.',
    highlights: [
      ['Highest Point', 'Carrauntoohil — 1,039m'],
      ['Best Months', 'April, May, June'],
      ['Hill Lists', 'Vandeleur-Lynams, Arderins'],
      ['Known For', 'Wild western coasts'],
      ['Famous Walk', 'The Kerry Way'],
      ['Nearest Towns', 'Killarney / Westport'],
    ],
    about: [
      'Kerry has the highest and sharpest ground, Connemara and Donegal bare quartzite cones, Wicklow rounded granite within sight of Dublin. Between them are miles of soft going and few paths.',
      'Much of the land is private and open by goodwill: leave dogs at home, gates as you find them, and ask. The weather comes straight off the ocean and changes several times a day.',
    ],
    quote: '“And I shall have some peace there, for peace comes dropping slow.”',
    quoteAuthor: 'W. B. Yeats',
    legacyTitle: 'Irish Heritage',
    legacyCards: [
      [
        'Croagh Patrick',
        'Last Sunday of July',
        'Thousands of pilgrims climb the Reek on that day, some of them barefoot over the sharp stones.',
      ],
      [
        'Wicklow Way',
        'The first waymarked trail',
        'It opened in 1980 and leads from the edge of Dublin through the mountains to Clonegal.',
      ],
      [
        'Kerry Way',
        'Ring of 214 km',
        'A loop from Killarney and back, on old green roads between the mountains and the sea.',
      ],
    ],
    routes: [
      [
        'Carrauntoohil, Devil’s Ladder',
        12,
        '900',
        'Strenuous',
        'From Cronin’s Yard up a loose gully to the highest cross in Ireland.',
      ],
      [
        'Croagh Patrick',
        7,
        '750',
        'Challenging',
        'A broad pilgrim path that ends in steep scree, with Clew Bay below.',
      ],
      [
        'Errigal',
        4,
        '520',
        'Moderate',
        'A white cone in Donegal with two tops and a short crest between them.',
      ],
      [
        'The Spinc, Glendalough',
        9,
        '380',
        'Moderate',
        'Boards along a cliff above the upper lake, and monks’ ruins at its foot.',
      ],
    ],
  }),
};
