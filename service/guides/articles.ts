/** One part of an article, in the format of the guide editor: a text card, a picture, a grid or a button. */
interface Node {
  type: string;
  attrs: Record<string, unknown>;
}

export interface Article {
  slug: string;
  title: string;
  excerpt: string;
  topics: string[];
  /** Name of a generated picture. */
  picture: string;
  updatedAt: string;
  nodes: Node[];
}

const text = (htmlContent: string, cardStyle?: string): Node => ({
  type: 'textCard',
  attrs: { htmlContent, cardStyle },
});
const picture = (name: string): Node => ({
  type: 'imageCard',
  attrs: { src: `/practice/pictures/${name}.jpg`, credit: 'Painted for Scarrowden' },
});
const button = (label: string, url: string): Node => ({ type: 'buttonCard', attrs: { text: label, url } });

const SKILLS: Article[] = [
  {
    slug: 'mountain-forecast',
    title: 'How to read a mountain forecast',
    excerpt:
      'The valley may be warm and still while the summit is neither. What to look for before you set out.',
    topics: ['Weather', 'Safety'],
    picture: 'great-gable.morning.clouds',
    updatedAt: '2026-11-14T09:00:00Z',
    nodes: [
      text(`<p>A town forecast speaks of a town. On the hill it is colder, windier and wetter, and <strong>wind</strong> is what most often spoils a day.</p>
        <h2>Four things to look for</h2>
        <ul><li><strong>Wind on the tops.</strong> At 40 mph walking is hard work; at 50 mph you can be blown over.</li>
        <li><strong>Cloud base.</strong> Below the summit you will be finding your way by map and compass.</li>
        <li><strong>Freezing level.</strong> Above it, wet paths turn to ice overnight.</li>
        <li><strong>The hour of change.</strong> A front at two o’clock is a reason to start at seven.</li></ul>
        <h2>How much colder is it up there?</h2>
        <p>Reckon with 6 to 7 °C for every 1,000 metres, before the wind takes its share.</p>
        <table><thead><tr><th>In the valley</th><th>On a 900 m top</th></tr></thead><tbody>
        <tr><td>15 °C</td><td>about 9 °C</td></tr><tr><td>8 °C</td><td>about 2 °C</td></tr>
        <tr><td>5 °C</td><td>below freezing</td></tr></tbody></table>`),
      picture('skiddaw.evening.clouds'),
      text(
        '<p>Two forecasts that disagree are a forecast too: nobody knows yet. Choose the shorter walk.</p>',
        'highlight',
      ),
      button('Open mountain weather', '/weather'),
    ],
  },
  {
    slug: 'lost-in-mist',
    title: 'When the mist comes down',
    excerpt: 'Stop, think, and find out where you are before you find out where you are going.',
    topics: ['Navigation', 'Safety'],
    picture: 'helvellyn.dawn.mist',
    updatedAt: '2026-10-02T09:00:00Z',
    nodes: [
      text(`<h2>Before it reaches you</h2>
        <p>Take a bearing to the next sure thing while you can still see it: a wall, a cairn, a change of slope.</p>
        <h2>Once you are in it</h2>
        <ol><li>Stop. Most people get lost in the ten minutes after they first wondered.</li>
        <li>Where were you last certain? How long ago? At a walking pace that is 60 to 80 metres a minute.</li>
        <li>Which way does the ground fall? Compare it with the contours.</li>
        <li>Walk on a bearing to something that you can’t miss, such as a stream or a path across your way. Never follow a stream down: it takes the way over the crags.</li></ol>
        <blockquote><p>A phone shows where you are. A compass shows which way you face. You need both.</p></blockquote>
        <h2>If you can’t go on</h2>
        <p>Put on everything you have, sit on your rucksack out of the wind, and call <strong>999</strong> or <strong>112</strong> and ask for the police, then mountain rescue. Six whistle blasts a minute call for help as well.</p>`),
    ],
  },
  {
    slug: 'what-to-carry',
    title: 'What to carry, and why',
    excerpt: 'A short list for a day on the fells, with the reason beside each thing.',
    topics: ['Planning', 'Safety'],
    picture: 'catbells.morning.clear',
    updatedAt: '2026-09-20T09:00:00Z',
    nodes: [
      text(
        '<p>You carry most of it for the day when something goes wrong. That day looks like all the others when it begins.</p>',
      ),
      {
        type: 'infoCardGrid',
        attrs: {
          title: 'In every rucksack',
          cards: [
            {
              title: 'Waterproofs',
              content: 'Jacket and trousers. Wet and windy is colder than dry and freezing.',
            },
            { title: 'A warm layer', content: 'For the stops, and for anyone who forgot theirs.' },
            { title: 'Map and compass', content: 'They never run out of battery.' },
            {
              title: 'Head torch',
              content: 'Even in June: a twisted ankle doubles the time it takes to get down.',
            },
            { title: 'Food and water', content: 'A little more than you mean to eat.' },
            { title: 'Whistle and survival bag', content: 'Together they weigh less than an apple.' },
          ],
        },
      },
      text(
        '<h2>For the phone</h2><p>Save the map of your area before you leave the house, switch to flight mode between looks, and keep the phone near your body: batteries hate the cold.</p>',
        'blue-accent',
      ),
    ],
  },
  {
    slug: 'turning-back',
    title: 'The art of turning back',
    excerpt: 'Nobody regrets the summit that they left for next week. How to decide while it is still easy.',
    topics: ['Safety', 'Planning'],
    picture: 'scafell-pike.evening.grey',
    updatedAt: '2026-08-11T09:00:00Z',
    nodes: [
      text(`<h2>Decide at home</h2><p>Choose an hour at which you turn round, wherever you are. On the hill there is always one more rise to look over.</p>
        <h2>Signs to go by</h2><ul><li>The pace has dropped by half.</li><li>Somebody has stopped talking, or eating.</li>
        <li>The wind makes you lean.</li><li>The way up is harder than you would like it to be on the way down.</li></ul>
        <h2>Say it early</h2><p>Ask the slowest, not the keenest. A party that has to agree on going on turns back in time.</p>`),
    ],
  },
  {
    slug: 'axe-and-crampons',
    title: 'First steps with axe and crampons',
    excerpt: 'What they are for, when you need them, and why to learn on a gentle slope with a safe run-out.',
    topics: ['Winter', 'Safety'],
    picture: 'ben-macdui.noon.snow',
    updatedAt: '2026-12-05T09:00:00Z',
    nodes: [
      text(`<p>On hard snow a slip becomes a fall within two seconds. Crampons keep you from slipping; the axe stops you when you do.</p>
        <h2>When?</h2><p>Whenever the snow is too hard to kick a step, and before the slope gets steep. Putting crampons on halfway up is how they get dropped.</p>
        <h2>Learn by doing</h2><p>Take the crampons off and practise stopping yourself head first and on your back, in both hands, where the slope runs out flat. A point that catches breaks an ankle. A day with a mountain leader is worth more than any article, this one included.</p>
        <hr><p>Avalanches run on slopes that look like good walking. In Scotland read the forecast of the Scottish Avalanche Information Service before any day on snow. Elsewhere there is no such forecast, but there are avalanches.</p>`),
    ],
  },
];

const PLANNING: Article[] = [
  {
    slug: 'how-long',
    title: 'How long will it take?',
    excerpt: 'Naismith’s rule is from 1892 and still right, with a little added for the real world.',
    topics: ['Planning', 'Navigation'],
    picture: 'pen-y-fan.morning.clear',
    updatedAt: '2026-07-03T09:00:00Z',
    nodes: [
      text(`<p>An hour for every 5 km, and another for every 600 m of climbing. That is Naismith’s rule, for fit people who don’t stop.</p>
        <h2>An example</h2><p>Catbells is about 6 km with 380 m of ascent: 1 h 12 min for the distance, 38 min for the climb. Add a quarter for stops, and you are back in two hours and twenty minutes.</p>
        <h2>What it leaves out</h2><ul><li>Rough ground: half as long again.</li><li>Steep descents: as slow as the climb.</li><li>Children: as long as it takes.</li></ul>`),
      button('Plan a route on the map', '/routes/map'),
    ],
  },
  {
    slug: 'first-wainwright',
    title: 'Four fells to begin with',
    excerpt: 'Short days with big views, for a first go at the Lake District’s 214.',
    topics: ['Planning'],
    picture: 'catbells.evening.clear',
    updatedAt: '2026-06-18T09:00:00Z',
    nodes: [
      text(`<p>All four can be done in half a day from a road, with a clear path in good weather.</p>
        <ul><li><a href="/fells/catbells">Catbells: 451m</a></li><li><a href="/fells/helvellyn">Helvellyn: 950m</a></li>
        <li><a href="/fells/great-gable">Great Gable: 899m</a></li><li><a href="/fells/blencathra">Blencathra: 868m</a></li></ul>
        <h2>Which way?</h2><p>Helvellyn from Swirls, Great Gable from Honister, Blencathra by Scales Fell. The famous edges are scrambles: leave them for later.</p>
        <h2>Which first?</h2><p>Catbells. Leave the other three for the days on which you already know how you feel at 800 metres.</p>`),
      button('All the Wainwrights', '/classification/wainwrights'),
    ],
  },
  {
    slug: 'dogs-and-livestock',
    title: 'Dogs, sheep and cattle',
    excerpt: 'On a lead near sheep and cattle, off it when cattle chase you. The reasons are simple.',
    topics: ['Dogs', 'Planning'],
    picture: 'mam-tor.morning.clear',
    updatedAt: '2026-05-09T09:00:00Z',
    nodes: [
      text(`<h2>Sheep</h2><p>From March to June a running dog can cost a ewe her lamb without touching her. Keep the lead short.</p>
        <h2>Cattle</h2><p>Cows with calves may go for the dog. Walk round them, keep calm, and if they come running <strong>let the dog go</strong>: it is faster than you, and it is the dog they want.</p>
        <h2>The rest</h2><p>Bag it, and take the bag home. It doesn’t belong in a tree.</p>`),
    ],
  },
];

export const COLLECTIONS = [
  {
    id: 1,
    slug: 'hill-skills',
    title: 'Hill Skills',
    description: 'Weather, navigation and winter: what keeps a good day good.',
    picture: 'blencathra.morning.clear',
    articles: SKILLS,
  },
  {
    id: 2,
    slug: 'planning',
    title: 'Planning Your Day',
    description: 'How far, how long, with whom, and what to begin with.',
    picture: 'tryfan.evening.clear',
    articles: PLANNING,
  },
];
