import type { FastifyInstance } from 'fastify';
import { notFound } from '../../core/refusal';

/** Where the viewer's small pictures are: the series of its rate bars, and its triangles. */
export const VIEWER_PICTURES = '/img/viewer/';

const [INK, FAINT] = ['#0b5d6e', '#7d8e95'];
const STAR = 'M12 4l2.4 5.2 5.6.7-4.1 3.8 1.1 5.6-5-2.8-5 2.8 1.1-5.6L4 9.9l5.6-.7z';
const FACES = [
  { mouth: 'M9.5 15h.01M12 15h.01M14.5 15h.01', color: FAINT },
  { mouth: 'M8.5 14q3.5 3.5 7 0', color: '#1c6e42' },
  { mouth: 'M8.5 15h7', color: '#8a5200' },
  { mouth: 'M8.5 16q3.5-3.5 7 0', color: '#b3271e' },
];

const svg = (width: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 24" fill="none" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${content}</svg>`;

/** So many signs side by side, of which the first ones are filled. Without a state they are all faint. */
function row(count: number, step: number, state: number, sign: (paint: string) => string): string {
  const signs = Array.from({ length: count }, (_, index) => {
    const paint = `stroke="${state < 0 ? FAINT : INK}" ${index < state ? `fill="${INK}"` : ''}`;
    return `<g transform="translate(${index * step})">${sign(paint)}</g>`;
  });
  return svg(count * step, signs.join(''));
}

function face(state: number): string {
  const { mouth, color } = FACES[state] ?? FACES[0]!;
  return svg(
    24,
    `<g stroke="${color}"><circle cx="12" cy="12" r="8.5"/><path d="M9 9.5v1M15 9.5v1${mouth}"/></g>`,
  );
}

const SERIES: Record<string, (state: number) => string> = {
  relevance: (state) => row(3, 24, state, (paint) => `<path d="${STAR}" ${paint}/>`),
  truth: (state) => row(4, 18, state, (paint) => `<circle cx="9" cy="12" r="5.5" ${paint}/>`),
  mood: face,
};

const TRIANGLES: Record<string, string> = { sm_down: 'M6 9l6 6 6-6', sm_horiz: 'M9 6l6 6-6 6' };

function draw(name: string): string | undefined {
  if (Object.hasOwn(TRIANGLES, name))
    return svg(24, `<path d="${TRIANGLES[name]}" stroke="#46565c" stroke-width="2"/>`);
  const [, series = '', state] = /^([a-z]+)_(n|\d)$/.exec(name) ?? [];
  return Object.hasOwn(SERIES, series) ? SERIES[series]!(state === 'n' ? -1 : Number(state)) : undefined;
}

/** The client asks for them by the names of GIF files; what they are, their type tells. */
export function addViewerPictures(app: FastifyInstance): void {
  app.get<{ Params: { name: string } }>(`${VIEWER_PICTURES}:name(^\\w+).gif`, ({ params }, reply) => {
    const picture = draw(params.name);
    if (!picture) throw notFound();
    return reply.type('image/svg+xml').header('cache-control', 'max-age=86400').send(picture);
  });
}
