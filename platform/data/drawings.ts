/*
 * Draws pictures as SVG text from nothing but their id. The id is split into a kind, a name and a
 * number: the kind chooses the drawing function, the name gives the letters or the sector, and the
 * number seeds the dice. All variety comes from those dice, so a roll added or moved in a drawing
 * changes the pictures that existing ids give.
 */
import { escapeHtml } from '../core/web';
import { Dice } from './dice';
import { sectors } from './vocabulary';

const COLORS = [
  '#1f5fbf',
  '#0f7b6c',
  '#7a5c00',
  '#b3385b',
  '#5b3fa8',
  '#a34a1c',
  '#177fa8',
  '#4a6572',
  '#6a8f1f',
];

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`;

/** The invented picture of an id such as "avatar-LM-7", "logo-H-3", "article-energy-12"; the same at every call. */
export function drawPicture(id: string): string | null {
  // "avatar-LM-7" gives the kind "avatar", the name "LM" and the number 7. A bare "icon" has an
  // empty name and number 0. In "article-12" the 12 is taken as the name. An id of another form
  // matches nothing and ends in null.
  const [, kind, name = '', number = '0'] = /^([a-z]+)(?:-([^-]+))?(?:-(\d+))?$/u.exec(id) ?? [];
  // Looks at own keys only, or a kind such as "constructor" would find what each object inherits.
  const draw = kind && Object.hasOwn(drawings, kind) ? drawings[kind] : undefined;
  // "avatar-LM-7" starts from 7 * 7919 + 2 = 55435. Only the length of the name counts, so
  // "avatar-AB-7" has the same colours under other letters.
  return draw ? draw(name, new Dice(Number(number) * 7919 + name.length)) : null;
}

const drawings: Record<string, (name: string, dice: Dice) => string> = {
  // A function like the others, and it has to be: letters is declared further down and can be read
  // only once the module has loaded.
  icon: () => svg(64, 64, `<rect width="64" height="64" rx="14" fill="#1f5fbf"/>${letters('K', 64, 36)}`),
  avatar: drawAvatar,
  logo: drawLogo,
  article: drawScene,
  section: drawScene,
};

/**
 * The y of a text is its baseline, so it is moved down by about a third of the letter height to
 * look centred: 80 + 62 * 0.36 = 102.32 in an avatar. The text comes from the id and may hold any
 * character but a hyphen, hence the escaping.
 */
const letters = (text: string, size: number, height: number) =>
  `<text x="${size / 2}" y="${size / 2 + height * 0.36}" font-family="system-ui, sans-serif" font-size="${height}" ` +
  `font-weight="600" fill="#fff" text-anchor="middle">${escapeHtml(text)}</text>`;

function drawAvatar(initials: string, dice: Dice): string {
  const color = dice.pick(COLORS);
  const shade = `<circle cx="${dice.between(60, 150)}" cy="${dice.between(-10, 40)}" r="70" fill="#fff" opacity=".14"/>`;
  return svg(
    160,
    160,
    `<rect width="160" height="160" fill="${color}"/>${shade}${letters(initials, 160, 62)}`,
  );
}

/**
 * The two colours always differ, as some takes each item once. Only the shape is turned, by 0, 45,
 * 90 or 135 degrees, and the letter stays upright.
 */
function drawLogo(letter: string, dice: Dice): string {
  const [first, second] = dice.some(COLORS, 2);
  const turn = dice.between(0, 3) * 45;
  const shapes = [
    `<circle cx="80" cy="80" r="56" fill="${first}"/><path d="M80 24a56 56 0 0 1 0 112z" fill="${second}"/>`,
    `<rect x="28" y="28" width="104" height="104" rx="24" fill="${first}"/><path d="M132 52v56a24 24 0 0 1-24 24H52z" fill="${second}"/>`,
    `<path d="M80 20l56 100H24z" fill="${first}"/><path d="M80 70l28 50H52z" fill="${second}"/>`,
    `<rect x="24" y="58" width="112" height="44" rx="22" fill="${first}"/><rect x="58" y="24" width="44" height="112" rx="22" fill="${second}" opacity=".85"/>`,
  ];
  const shape = `<g transform="rotate(${turn} 80 80)">${dice.pick(shapes)}</g>`;
  return svg(160, 160, `<rect width="160" height="160" fill="#fff"/>${shape}${letters(letter, 160, 40)}`);
}

/** A landscape in the colour of its sector, with a row of what is typical there. */
function drawScene(key: string, dice: Dice): string {
  // An unknown sector still gets a picture, in grey and with buildings.
  const color = sectors.find((sector) => sector.key === key)?.color ?? '#4a6572';
  // From back to front, each hill starts 50 lower and is more opaque: 0.25, 0.5, 0.75.
  const hills = Array.from({ length: 3 }, (_, index) => {
    const top = 200 + index * 50;
    const wave = `C${dice.between(80, 240)} ${top - dice.between(20, 80)} ${dice.between(360, 560)} ${top + dice.between(0, 70)} 640 ${top - dice.between(0, 40)}`;
    return `<path d="M0 ${top}${wave}V360H0z" fill="${color}" opacity="${0.25 + index * 0.25}"/>`;
  });
  const count = dice.between(4, 7);
  const things = Array.from({ length: count }, (_, index) => {
    // The middle of an equal share of the width, moved by up to 24. Four things stand around 80,
    // 240, 400 and 560.
    const across = ((index + 0.5) * 640) / count + dice.between(-24, 24);
    const place = `translate(${Math.round(across)} ${dice.between(190, 290)}) scale(${dice.between(7, 13) / 10})`;
    return `<g transform="${place}">${(motifs[key] ?? motifs.buildings!)(dice)}</g>`;
  });
  const sun = `<circle cx="${dice.between(80, 560)}" cy="${dice.between(50, 120)}" r="${dice.between(22, 44)}" fill="#fff" opacity=".7"/>`;
  const sky =
    `<defs><linearGradient id="s" x2="0" y2="1"><stop stop-color="${color}" stop-opacity=".45"/>` +
    `<stop offset="1" stop-color="${color}" stop-opacity=".08"/></linearGradient></defs>` +
    `<rect width="640" height="360" fill="#fff"/><rect width="640" height="360" fill="url(#s)"/>`;
  // What comes later covers what came before. The front hill is last, so it can hide the feet of
  // the things.
  return svg(640, 360, sky + sun + hills.slice(0, 2).join('') + things.join('') + hills[2]);
}

const line = (path: string, width = 5) =>
  `<path d="${path}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const solid = (path: string, opacity = 0.9) => `<path d="${path}" fill="#fff" opacity="${opacity}"/>`;

/** Drawn around the point 0 0, where the thing stands on the ground. */
const motifs: Record<string, (dice: Dice) => string> = {
  // The three blades look the same after 120 degrees, so 0 to 119 covers each position.
  energy: (dice) =>
    line('M0 0V-80') +
    `<g transform="translate(0 -80) rotate(${dice.between(0, 119)})">${line('M0 0V-42M0 0L36 21M0 0L-36 21', 6)}</g>`,
  mobility: () =>
    solid('M-40-8v-16l14-4 12-16h28l14 16 12 4v16z') +
    '<g fill="#1c2733" opacity=".5"><circle cx="-20" cy="-7" r="8"/><circle cx="22" cy="-7" r="8"/></g>',
  health: () => solid('M-10-60h20v20h20v20h-20v20h-20v-20h-20v-20h20z'),
  food: () => line('M0 0V-50') + solid('M0-20q-30 0-30-26 30 0 30 26zM0-34q28 0 28-26-28 0-28 26z'),
  // Four bars, 12 wide and 18 apart, from 16 to 80 high and more opaque to the right.
  finance: (dice) =>
    [0, 1, 2, 3]
      .map((index) => solid(`M${index * 18 - 36} 0v-${dice.between(16, 80)}h12V0z`, 0.6 + index * 0.1))
      .join(''),
  digital: () => line('M-34-50h68v44h-68zM-14 0h28') + line('M-20-38h22M-20-26h36', 3),
  materials: () => solid('M0 0l-34-18v-38l34-18 34 18v38z', 0.6) + solid('M0 0v-38l34-18v38z'),
  // Also stands in for sectors without a motif, so this key must remain.
  buildings: (dice) => {
    const height = dice.between(50, 110);
    return solid(`M-20 0v-${height}h40V0z`, 0.75) + line(`M-8-12V-${height - 12}M8-12V-${height - 12}`, 3);
  },
  water: () => solid('M0-64q26 32 26 46a26 26 0 0 1-52 0q0-14 26-46z', 0.8),
  space: () => solid('M0-100q18 24 18 52v28h-36v-28q0-28 18-52z') + line('M-18-30l-12 24M18-30l12 24M0-14V0'),
  retail: () => solid('M-28 0l-4-46h64l-4 46z', 0.85) + line('M-14-46v-8a14 14 0 0 1 28 0v8'),
  regulation: () => line('M0 0V-70M-34-58h68M-16 0h32') + line('M-34-58l-12 26h24zM34-58l-12 26h24z', 4),
};
