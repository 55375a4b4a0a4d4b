import { regionGuide } from './regionGuideText';

export const ENGLISH_GUIDES = {
  'lake-district': regionGuide({
    name: 'Lake District',
    subtitle: 'England’s highest ground in one small corner — sixteen lakes between steep, close-set fells.',
    highlights: [
      ['Highest Point', 'Scafell Pike — 978m'],
      ['Best Months', 'May, June, September'],
      ['National Park', '2,362 km²'],
      ['Hill Lists', 'Wainwrights, Birketts'],
      ['Wainwrights', '214 fells'],
      ['Nearest Towns', 'Keswick / Ambleside'],
    ],
    about: [
      'Valleys run out from the middle like the spokes of a wheel, most of them with a lake. Between them rise fells of slate and old volcanic rock, close enough together that one good ridge leads to the next.',
      'Most walkers come for the Wainwrights, the 214 fells of Alfred Wainwright’s seven hand-drawn guides. Some take a summer over them, some a lifetime, and a few go round again.',
    ],
    quote: '“Come forth into the light of things, let Nature be your teacher.”',
    quoteAuthor: 'William Wordsworth',
    legacyTitle: 'Lakeland Heritage',
    legacyCards: [
      [
        '214 Wainwrights',
        'Seven pictorial guides',
        'Alfred Wainwright drew and wrote his guides between 1952 and 1966, one group of fells at a time.',
      ],
      [
        '541 Birketts',
        'Tops above 1,000 ft',
        'Bill Birkett’s list adds the lower and rougher tops of the national park to the famous ones.',
      ],
      [
        'Coast to Coast',
        'From St Bees',
        'The long walk to Robin Hood’s Bay crosses the fells in its first days, by way of Ennerdale and Patterdale.',
      ],
    ],
    routes: [
      [
        'Catbells',
        6,
        '380',
        'Easy',
        'A short ridge above Derwentwater with a little hands-on rock near the top.',
      ],
      [
        'Fairfield Horseshoe',
        16,
        '950',
        'Challenging',
        'Eight tops round the head of Rydale, up one ridge and down the other.',
      ],
      [
        'Helvellyn by Striding Edge',
        14,
        '890',
        'Strenuous',
        'A narrow crest with hands on rock, from Glenridding. Walkers’ paths lead back by Grisedale or Raise.',
      ],
      [
        'Scafell Pike from Wasdale',
        9,
        '900',
        'Challenging',
        'The shortest way to England’s summit: a good path, then boulders to the top.',
      ],
    ],
  }),
  'peak-district': regionGuide({
    name: 'Peak District',
    subtitle:
      'Dark gritstone edges round a white limestone heart — within an hour of half of northern England.',
    highlights: [
      ['Highest Point', 'Kinder Scout — 636m'],
      ['Best Months', 'April – October'],
      ['National Park', '1,437 km²'],
      ['Hill Lists', 'Ethels, HuMPs'],
      ['Famous Walk', 'The Great Ridge'],
      ['Nearest Stations', 'Edale / Hathersage'],
    ],
    about: [
      'In the north lie high moors of peat and gritstone that end in long, level edges. South of them the White Peak is green and steep-sided, cut by dales with clear rivers and old mill paths.',
      'The Ethels, 95 high points named after the campaigner Ethel Haythornthwaite, have given the district a list of its own. The Pennine Way begins here, at the door of a pub in Edale.',
    ],
    quote: '“Adieu to disappointment and spleen. What are men to rocks and mountains?”',
    quoteAuthor: 'Jane Austen',
    legacyTitle: 'Right to Roam',
    legacyCards: [
      [
        'Kinder, 1932',
        'The mass trespass',
        'Hundreds of walkers went up Kinder Scout in April 1932, though it was forbidden, to call for the right to roam.',
      ],
      [
        'The First Park',
        'Since April 1951',
        'The Peak District was the first national park in the United Kingdom, and the Lake District came a month later.',
      ],
      [
        'Pennine Way',
        'Open since 1965',
        'Britain’s first national trail runs from Edale to Kirk Yetholm, some 430 km to the north.',
      ],
    ],
    routes: [
      [
        'Mam Tor & Great Ridge',
        13,
        '500',
        'Moderate',
        'A paved crest from Mam Tor to Lose Hill, with the Edale valley on one side.',
      ],
      [
        'Kinder by Jacob’s Ladder',
        15,
        '600',
        'Challenging',
        'Up from Edale to the plateau’s edge, and round it past weathered blocks of grit.',
      ],
      [
        'Stanage Edge',
        14,
        '400',
        'Moderate',
        'Six kilometres of cliff top above Hathersage, with the whole moor behind it.',
      ],
      [
        'Monsal Trail',
        14,
        '100',
        'Easy',
        'An old railway through lit tunnels and over viaducts, level all the way.',
      ],
    ],
  }),
  'yorkshire-dales-and-moors': regionGuide({
    name: 'Yorkshire Dales & Moors',
    subtitle:
      'Limestone scars, flat-topped hills and a sea of heather — two national parks with a vale between.',
    highlights: [
      ['Highest Point', 'Whernside — 736m'],
      ['Best Months', 'May – September'],
      ['Two Parks', '3,600 km² combined'],
      ['Hill Lists', 'Dales 30, HuMPs'],
      ['Famous Walk', 'Yorkshire Three Peaks'],
      ['Nearest Towns', 'Settle / Helmsley'],
    ],
    about: [
      'The Dales are built in layers: pale limestone below, with caves and dry valleys, and dark grit on the tops. Across the Vale of York the Moors are one wide upland that turns purple in August.',
      'Whernside, Ingleborough and Pen-y-ghent make the round that many walkers train a year for. The Dales 30 adds every other hill of the Dales that reaches 2,000 feet.',
    ],
    quote: '“I’m sure I should be myself were I once among the heather on those hills.”',
    quoteAuthor: 'Emily Brontë',
    legacyTitle: 'Yorkshire Heritage',
    legacyCards: [
      [
        'Three Peaks',
        'Inside twelve hours',
        'The usual aim for the round of Whernside, Ingleborough and Pen-y-ghent, some 39 km in all.',
      ],
      [
        'Cleveland Way',
        'Open since 1969',
        'The trail follows the edge of the Moors from Helmsley to the coast, and the cliffs to Filey.',
      ],
      [
        'Ribblehead',
        'Twenty-four arches',
        'The railway viaduct under Whernside was finished in 1875 and still carries the Settle to Carlisle line.',
      ],
    ],
    routes: [
      [
        'Yorkshire Three Peaks',
        39,
        '1,600',
        'Strenuous',
        'Three hills in a day, on a round that can be begun at any of its villages.',
      ],
      [
        'Ingleborough from Ingleton',
        12,
        '620',
        'Moderate',
        'Past limestone pavement to a summit plateau with the traces of a hill fort.',
      ],
      [
        'Malham Cove & Gordale Scar',
        12,
        '300',
        'Easy',
        'A curved white cliff, the pavement above it and a gorge with a waterfall.',
      ],
      [
        'Roseberry Topping',
        6,
        '270',
        'Easy',
        'A small hill with a broken face and a view over Teesside to the sea.',
      ],
    ],
  }),
  'dartmoor-and-exmoor': regionGuide({
    name: 'Dartmoor & Exmoor',
    subtitle:
      'Granite tors and ponies in the south, red deer and sea cliffs in the north — wild country without peaks.',
    highlights: [
      ['Highest Point', 'High Willhays — 621m'],
      ['Best Months', 'April – October'],
      ['Two Parks', '1,650 km² combined'],
      ['Hill Lists', 'Marilyns, HuMPs'],
      ['Known For', 'Tors and letterboxes'],
      ['Nearest Towns', 'Okehampton / Porlock'],
    ],
    about: [
      'Dartmoor is a dome of granite under bog and grass, with stacks of bare rock on its hills. Exmoor is softer and greener, cut by wooded combes, and ends at some of the highest sea cliffs in England.',
      'Mist comes quickly and paths are few, so both moors are a good school for map and compass. Parts of northern Dartmoor are used for firing: look up the times before you go.',
    ],
    quote: '“You never tire of the moor. You cannot think the wonderful secrets which it contains.”',
    quoteAuthor: 'Arthur Conan Doyle',
    legacyTitle: 'Moorland Heritage',
    legacyCards: [
      [
        'Ten Tors',
        'First held in 1960',
        'Each May teams of teenagers cross the northern moor by way of ten tors, with a night out in between.',
      ],
      [
        'Letterboxing',
        'Since 1854',
        'It began with a bottle for visiting cards at Cranmere Pool. Hidden boxes with stamps are still looked for.',
      ],
      [
        'Coast Path',
        'Starts at Minehead',
        'The South West Coast Path sets out along Exmoor’s cliffs on its thousand kilometres to Poole.',
      ],
    ],
    routes: [
      [
        'High Willhays & Yes Tor',
        12,
        '400',
        'Moderate',
        'The two highest tops of southern England, from Meldon Reservoir.',
      ],
      [
        'Haytor & Hound Tor',
        10,
        '350',
        'Easy',
        'Great stacks of granite, and between them the walls of a deserted village.',
      ],
      [
        'Dunkery Beacon from Horner',
        13,
        '500',
        'Moderate',
        'Up through old oak woods and over heather to Exmoor’s highest point.',
      ],
      [
        'Great Hangman',
        10,
        '430',
        'Challenging',
        'From Combe Martin to the top of England’s highest sea cliff.',
      ],
    ],
  }),
  northumberland: regionGuide({
    name: 'Northumberland',
    subtitle:
      'Rounded border hills, a Roman wall and the darkest skies in England — with hardly anybody there.',
    highlights: [
      ['Highest Point', 'The Cheviot — 815m'],
      ['Best Months', 'May – September'],
      ['National Park', '1,050 km²'],
      ['Hill Lists', 'Hewitts, Marilyns'],
      ['Known For', 'Space and dark skies'],
      ['Nearest Towns', 'Wooler / Rothbury'],
    ],
    about: [
      'The Cheviots are old volcanoes worn down to grass, with long quiet valleys between them. Further south the ground breaks into sandstone crags, and along one line of them runs Hadrian’s Wall.',
      'Few hills here are on the famous lists, and that is half their charm. The border ridge makes one of the loneliest days of the Pennine Way, some 40 km without a house.',
    ],
    quote:
      '“Day set on Norham’s castled steep, and Tweed’s fair river, broad and deep, and Cheviot’s mountains lone.”',
    quoteAuthor: 'Walter Scott',
    legacyTitle: 'Border Heritage',
    legacyCards: [
      [
        'Hadrian’s Wall',
        'Begun in AD 122',
        'The wall crossed the island from sea to sea. Its best stretches stand on the crags of the Whin Sill.',
      ],
      [
        'St Cuthbert’s Way',
        'Melrose to Lindisfarne',
        'A hundred kilometres across the hills in the steps of a saint, ending on a tidal island.',
      ],
      [
        'Kirk Yetholm',
        'The Pennine Way’s end',
        'The last day of the trail follows the border fence over Windy Gyle and down into Scotland.',
      ],
    ],
    routes: [
      [
        'The Cheviot from Harthope',
        10,
        '590',
        'Moderate',
        'By Scald Hill to a broad, peaty top, with flagstones over the worst of it.',
      ],
      [
        'Steel Rigg & Housesteads',
        12,
        '350',
        'Easy',
        'The wall at its best, up and down over the crags to a Roman fort.',
      ],
      ['Simonside', 9, '290', 'Easy', 'A line of sandstone crags above Rothbury with a view to the sea.'],
      [
        'Windy Gyle',
        14,
        '450',
        'Challenging',
        'Up from Barrowburn to the border ridge by an old drovers’ road.',
      ],
    ],
  }),
  'north-pennines': regionGuide({
    name: 'North Pennines',
    subtitle: 'England’s last wilderness to many — bare high moors, loud waterfalls and a wind with a name.',
    highlights: [
      ['Highest Point', 'Cross Fell — 893m'],
      ['Best Months', 'May, June, July'],
      ['Protected Area', '1,983 km²'],
      ['Hill Lists', 'Hewitts, Nuttalls'],
      ['Famous Walk', 'High Cup Nick'],
      ['Nearest Towns', 'Alston / Middleton'],
    ],
    about: [
      'Seen from the Eden valley it is one long wall, the highest ground of the Pennines. Behind it the land falls away slowly to the east, in moors, hay meadows and dales full of old lead mines.',
      'Cross Fell is the highest hill in England outside the Lake District, and often the coldest. Spring gentians flower in upper Teesdale, as they do almost nowhere else in Britain.',
    ],
    quote: '“There is no bad weather, only bad clothes.”',
    quoteAuthor: 'A Norwegian saying',
    legacyTitle: 'Pennine Heritage',
    legacyCards: [
      [
        'The Helm Wind',
        'Down from Cross Fell',
        'A cold north-easterly that roars down the western slope. It is the only wind in Britain with a name.',
      ],
      [
        'High Force',
        'On the River Tees',
        'The whole river drops some 21 metres over the same hard rock that carries Hadrian’s Wall.',
      ],
      [
        'Lead Country',
        'Shafts and chimneys',
        'For two centuries these dales were among the great lead fields of the world. Keep out of old workings.',
      ],
    ],
    routes: [
      [
        'High Cup Nick',
        13,
        '430',
        'Moderate',
        'From Dufton to the head of a great U-shaped valley rimmed with dark rock.',
      ],
      [
        'Cross Fell from Kirkland',
        16,
        '720',
        'Challenging',
        'An old corpse road to the Pennines’ highest top and its stone shelter.',
      ],
      [
        'High Force & Low Force',
        9,
        '120',
        'Easy',
        'Along the Tees from Bowlees, by two waterfalls and a swing bridge.',
      ],
      [
        'Cauldron Snout',
        12,
        '200',
        'Moderate',
        'A rough riverside path under Falcon Clints to a long staircase of water.',
      ],
    ],
  }),
  'isle-of-man': regionGuide({
    name: 'Isle of Man',
    subtitle:
      'One mountain, a spine of green hills and the sea on every side — a whole country in a weekend.',
    highlights: [
      ['Highest Point', 'Snaefell — 621m'],
      ['Best Months', 'May – September'],
      ['Area', '572 km²'],
      ['Hill Lists', 'Marilyns, HuMPs'],
      ['Famous Walk', 'Raad ny Foillan'],
      ['Nearest Towns', 'Douglas / Ramsey'],
    ],
    about: [
      'A chain of hills runs down the island from Ramsey to the southern cliffs, with wooded glens on both sides. Nothing is far from a road or a tram, and nothing is out of sight of the sea.',
      'From Snaefell people count seven kingdoms: Man, England, Scotland, Wales, Ireland, the sea and heaven. During the TT races in May and June many roads are closed, and the hills fill up.',
    ],
    quote: '“Whichever way you throw, it will stand.”',
    quoteAuthor: 'Motto of the Isle of Man',
    legacyTitle: 'Manx Heritage',
    legacyCards: [
      [
        'Raad ny Foillan',
        'Way of the gull',
        'The coastal path goes all the way round the island, some 160 km of cliffs, coves and harbours.',
      ],
      [
        'Mountain Railway',
        'Trams since 1895',
        'Electric trams still climb from Laxey to just below the top of Snaefell, from spring to autumn.',
      ],
      [
        'Biosphere',
        'Land and sea',
        'In 2016 the whole island became a UNESCO biosphere reserve, with the sea around it.',
      ],
    ],
    routes: [
      [
        'Snaefell from the Bungalow',
        3,
        '210',
        'Easy',
        'A short steep path from the mountain road to the island’s only mountain.',
      ],
      [
        'North Barrule ridge',
        12,
        '650',
        'Challenging',
        'From Ramsey to a sharp top, and along the crest towards Snaefell.',
      ],
      [
        'Bradda Head',
        6,
        '200',
        'Easy',
        'Cliff paths from Port Erin to a tower, with the Calf of Man across the water.',
      ],
      [
        'Cronk ny Arrey Laa',
        14,
        '560',
        'Moderate',
        'The highest stretch of the coast, from Fleshwick Bay to the hill of the day watch.',
      ],
    ],
  }),
};
