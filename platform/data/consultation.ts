/* The groups in which people publish, what they publish there and what others answer. */
import { Table } from '../core/table';
import { words, type Words } from '../core/words';
import { Dice } from './dice';
import { pdf } from './sample-files';
import type { Seconds } from './types';
import type { World } from './world';

/**
 * Posts name their group by id, and users holds the ids of the members. Authors are drawn from
 * that list, and so are those who answer, except in the long roll call.
 */
export interface DiscussionGroup {
  id: string;
  name: string;
  description: string;
  private: boolean;
  users: string[];
}

/** What a knowledge document has beyond other publications, whose text is its abstract. */
export interface Project {
  /**
   * A key of AREAS, as country is a key of COUNTRIES.
   */
  area: string;
  country: string;
  from: Seconds;
  to: Seconds;
  ongoing: boolean;
  results: string;
  learning: string;
}

/**
 * A question has its whole wording in the title and an empty text. Only a "kmdocument" is given a
 * project.
 */
export interface Post {
  id: string;
  /** A message is a "document". */
  type: 'document' | 'question' | 'kmdocument';
  group: string;
  user: string;
  time: Seconds;
  title: string;
  text: string;
  project?: Project;
}

/**
 * Tied to its post by id alone, since a post keeps no list of its answers.
 */
export interface Answer {
  id: string;
  post: string;
  /** Empty for a visitor, who has given his name. */
  user: string;
  visitor?: string;
  time: Seconds;
  text: string;
}

export interface PostFile {
  id: string;
  post: string;
  title: string;
  content: Buffer;
}

/**
 * Project.area holds one of these keys. They are drawn as 1 plus a remainder by 5, so a sixth area
 * would go unused until that divisor changes, and a removed one would leave a project with a key
 * that leads nowhere.
 */
export const AREAS: Record<string, Words> = {
  1: words('Strategy', 'Stratégie'),
  2: words('Research', 'Recherche'),
  3: words('Purchasing', 'Achats'),
  4: words('Sales', 'Ventes'),
  5: words('Legal affairs', 'Affaires juridiques'),
};

/**
 * Keyed like AREAS and drawn with the same divisor, so the two change under the same rule.
 */
export const COUNTRIES: Record<string, Words> = {
  1: words('France', 'France'),
  2: words('Germany', 'Allemagne'),
  3: words('Spain', 'Espagne'),
  4: words('Norway', 'Norvège'),
  5: words('Canada', 'Canada'),
};

/**
 * In seconds, the unit of the times below.
 */
const DAY = 86_400;

/** With those of the three who can sign in that are members. */
const GROUPS: [name: string, description: string, members: string, isPrivate?: true][] = [
  ['Energy transition', 'Wind, storage and hydrogen: projects, prices and tenders.', '123'],
  ['Health and biotech', 'From the first trial to the pharmacy.', '12'],
  ['Competitors', 'What our rivals launch, buy and say.', '23'],
  ['Rules and standards', 'What the law asks of us, and from when.', '3'],
  ['Watch methods', 'Sources, queries and habits that work.', '123'],
  ['Trade fairs', 'Who goes where, and what they saw.', '2'],
  ['Executive committee', 'The monthly briefing and its preparation.', '3', true],
];

/** The group, the question, its answers. */
const QUESTIONS: [number, string, ...string[]][] = [
  [
    1,
    'Who has recent figures on the cost of floating wind foundations?',
    'The last Norwegian tender gives a good range. I can send you my table.',
    'Mind that those figures leave out the grid connection.',
    'Thank you both, that is what I needed.',
  ],
  [
    5,
    'How do you keep press releases from flooding a section?',
    'A rule that files them apart works well: test the source, not the title.',
    'We merge the duplicates once a week, which takes ten minutes.',
  ],
  [2, 'Does anybody follow the trials of gene therapies against deafness?'],
  [
    3,
    'Has anyone seen the new price list of our main rival in Spain?',
    'A customer showed it to us: about 6 % below last year.',
  ],
  [
    4,
    'From when must our suppliers report their emissions?',
    'The large ones from the next financial year, the others two years later.',
    'Purchasing has a model letter for them.',
  ],
  [1, 'Which electrolyser makers deliver within twelve months?'],
  [6, 'Is the storage fair in Munich worth two days?', 'One is enough if you book your meetings beforehand.'],
  [
    2,
    'Quelle source suivez-vous pour les autorisations de mise sur le marché ?',
    'Le bulletin mensuel de l’agence, complété par deux blogs.',
  ],
  [
    5,
    'Is there a good query for patents on solid-state batteries?',
    'Start from the classes rather than from words: makers avoid the term.',
    'I have saved one and shared it with the group.',
  ],
  [
    1,
    'What do grid operators pay for flexibility this winter?',
    'It varies tenfold between countries. Which one do you need?',
  ],
  [3, 'Who knows why the merger talks in Canada stopped?'],
  [
    7,
    'Which three subjects should open next month’s briefing?',
    'Hydrogen prices, the reporting duty and the Canadian merger.',
  ],
];

/**
 * The group, the title, the text, its answers. As with the questions, three answers are the limit:
 * publish draws four people, and the first of them is the author.
 */
const MESSAGES: [number, string, string, ...string[]][] = [
  [
    1,
    'The offshore tender is postponed',
    'The ministry has moved the deadline to the spring. The volumes stay the same, and the ceiling price will be reviewed.',
    'That leaves us time to find a second partner.',
  ],
  [
    5,
    'Twelve new sources on water',
    'They are mostly regional papers and utilities. Tell me if one of them brings more noise than news.',
  ],
  [
    6,
    'Back from the materials forum',
    'Everybody spoke of recycled magnets, and hardly anybody could show one. Three start-ups deserve a visit.',
    'Could you name them in the knowledge base?',
    'Done, with my notes.',
  ],
  [
    2,
    'A study worth reading on vaccine logistics',
    'It compares the cold chains of nine countries, and finds most losses in the last ten kilometres.',
  ],
  [
    4,
    'The packaging rules are published',
    'Reuse targets apply to transport packaging first. Legal affairs will hold a short session next week.',
  ],
];

/** The group, the title, the abstract, the results, the lessons. */
const PROJECTS: [number, string, string, string, string][] = [
  [
    1,
    'Bidding for a battery park',
    'We answered a tender for 40 MW of storage together with a local builder.',
    'We came second, 3 % above the winner, and were invited to the next round.',
    'Ask for the grid study on the first day: it decided the price, and came last.',
  ],
  [
    5,
    'A weekly watch letter for the sales force',
    'Eight articles every Monday, chosen by the analysts and read on the phone.',
    'Two thirds of the readers open it, and they now send us news themselves.',
    'One sentence on why an article matters is worth more than its summary.',
  ],
  [
    2,
    'Mapping the makers of viral vectors',
    'We listed who can produce at scale, where, and for whom.',
    'Of 46 makers, only seven have free capacity before the end of next year.',
    'Job offers told us of new plants months before any press release.',
  ],
  [
    3,
    'Why we lost three large accounts',
    'Interviews with the buyers, six months after their decision.',
    'Delivery times weighed more than price in all three cases.',
    'Buyers speak freely to somebody who has nothing to sell.',
  ],
  [
    4,
    'Preparing the first sustainability report',
    'We gathered the figures of fourteen sites and of our hundred largest suppliers.',
    'The report passed its audit with two remarks.',
    'Agree on units before asking for figures.',
  ],
  [
    1,
    'Heat pumps for two warehouses',
    'A trial to replace gas heating without stopping work.',
    'Consumption fell by 58 % over the first winter.',
    'Insulating the doors first would have let us buy smaller units.',
  ],
];

/** The answers of a thread that is longer than a page. */
const ROLL_CALL = 24;
/**
 * With five days and four endings the pairs repeat only after 20 answers. Number 0 gives "Monday
 * would be best for me." and number 5 "Monday morning, if possible."
 */
const WEEKDAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday'];
const HOURS = ['would be best for me.', 'morning, if possible.', 'after lunch.', 'or any other day.'];

/**
 * Fills four tables that refer to each other by id. The dice start from a fixed seed, so the same
 * world gives the same content, but an additional roll or a new order of steps changes what is
 * drawn afterwards. The groups come first because publish picks its people from them.
 */
export function createConsultation({ users, now }: World) {
  const dice = new Dice(61);
  const groups = new Table<DiscussionGroup>([]);
  const posts = new Table<Post>([]);
  const answers = new Table<Answer>([]);
  const files = new Table<PostFile>([]);
  // The first three users join through the digits in GROUPS. Drawing from the rest alone keeps
  // them from entering a group twice.
  const others = users.slice(3).map(({ id }) => id);
  for (const [name, description, members, isPrivate = false] of GROUPS) {
    // Each character is one user id, so "12" adds users 1 and 2. An id of two digits could not be
    // written this way.
    const joined = [...members.split(''), ...dice.some(others, dice.between(4, 14))];
    groups.add({ name, description, private: isPrivate, users: joined });
  }

  // Adds a post that is the given number of days old, with its replies, and returns it so that the
  // caller can attach more. The group number is looked up as an id, so the numbers in the lists
  // count on ids that run from 1 in the order of GROUPS.
  function publish(
    group: number,
    days: number,
    given: Pick<Post, 'type' | 'title' | 'text'>,
    replies: string[],
  ) {
    // User 1 stays a member but is never drawn as an author or as somebody who answers.
    const members = groups.get(String(group))!.users.filter((id) => id !== '1');
    // The draw takes nobody twice, so the author does not answer himself and no one answers two
    // times. Four names cover the longest list of three replies, as long as the group has that
    // many members besides user 1.
    const [user, ...repliers] = dice.some(members, 4);
    // At least four hours back, even for a post of today. Three replies at steps of 2900 seconds
    // end 8700 seconds after the post, well within those 14,400, so no answer lies in the future.
    const time = now - days * DAY - dice.between(4, 9) * 3600;
    const post = posts.add({ ...given, group: String(group), user: user!, time });
    for (const [index, text] of replies.entries())
      answers.add({ post: post.id, user: repliers[index]!, time: time + (index + 1) * 2900, text });
    return post;
  }

  // One question every second day, the first in the list being the newest.
  for (const [index, [group, title, ...replies]] of QUESTIONS.entries())
    publish(group, index * 2, { type: 'question', title, text: '' }, replies);
  // Messages fall on days 1, 5, 9 and so on, between the questions, which take the even days.
  for (const [index, [group, title, text, ...replies]] of MESSAGES.entries())
    publish(group, 1 + index * 4, { type: 'document', title, text }, replies);
  for (const [index, [group, title, text, results, learning]] of PROJECTS.entries()) {
    // Published without replies. The abstract goes into text, and the remaining fields follow in
    // project once the time of the post is known.
    const post = publish(group, 1 + index * 6, { type: 'kmdocument', title, text }, []);
    // The project ends 10 to 60 days before the post about it and starts 60 to 300 days before
    // that end, so from, to and the time of the post stay in order.
    const to = post.time - dice.between(10, 60) * DAY;
    // The country moves two steps for each project while the area moves one. The fourth, with
    // index 3, gets area 4 and country 2, since 6 % 5 is 1. The sixth has the same pair as the
    // first.
    const [area, country] = [String(1 + (index % 5)), String(1 + ((index * 2) % 5))];
    const from = to - dice.between(60, 300) * DAY;
    post.project = { area, country, from, to, ongoing: index === 1, results, learning };
    // The file repeats the abstract and the results, but not the lessons.
    files.add({ post: post.id, title: 'Final report.pdf', content: pdf(title, `${text} ${results}`) });
  }
  // Published without replies because publish could name only three people, and this thread needs
  // many more.
  const rollCall = publish(
    5,
    40,
    { type: 'question', title: 'Which day suits you for our yearly workshop?', text: '' },
    [],
  );
  // No dice here: texts and users go round by remainder. The last answer comes 69,600 seconds
  // after the question, less than a day, and the question is 40 days old.
  for (let index = 0; index < ROLL_CALL; index++) {
    const text = `${WEEKDAYS[index % WEEKDAYS.length]} ${HOURS[index % HOURS.length]}`;
    // With fewer than 24 users to choose from, the first ones answer again.
    answers.add({
      post: rollCall.id,
      user: others[index % others.length]!,
      time: rollCall.time + (index + 1) * 2900,
      text,
    });
  }
  return { groups, posts, answers, files };
}
