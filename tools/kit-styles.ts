/** The part of the component kit's style sheet that the code uses. */
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import postcss, { type Container, type Rule } from 'postcss';
import { filesIn, root } from './sources.ts';

const KIT = 'node_modules/quasar/src';

/** The kit's parts that stand in markup: "QBtn" for <q-btn>. Pages of the documentation need no import for them. */
export function partsIn(markup: string): string[] {
  const tags = Array.from(markup.matchAll(/<(q-[\w-]+)/g), ([, tag]) => tag!);
  return [...new Set(tags)].map((tag) =>
    tag.replace(/(?:^|-)(\w)/g, (_match, letter: string) => letter.toUpperCase()),
  );
}

/** The source texts of the kit's parts that the code imports, with everything these import in turn. */
function kitSources(code: Iterable<string>): string[] {
  const wanted = new Set<string>();
  for (const text of code) {
    for (const name of partsIn(text)) wanted.add(name);
    for (const [, names] of text.matchAll(/import (?:type )?\{([^}]*)\} from 'quasar'/g)) {
      for (const name of names!.split(',')) wanted.add(name.trim().split(' ')[0]!);
    }
  }
  const queue = filesIn(KIT, /(components|directives|plugins)[\\/].*\.js$/)
    .filter((file) => wanted.has(file.slice(file.lastIndexOf('/') + 1, -3)))
    .map((file) => root + file);
  const texts = new Map<string, string>();
  for (const file of queue) {
    if (texts.has(file) || !existsSync(file)) continue;
    const text = readFileSync(file, 'utf8');
    texts.set(file, text);
    for (const [, path] of text.matchAll(/from '(\.[^']+)'/g)) queue.push(join(dirname(file), path!));
  }
  return [...texts.values()];
}

function dropEmpty(container: Container) {
  container.walkAtRules((rule) => {
    if (rule.nodes?.length === 0) rule.remove();
  });
}

export function kitStyles(code: Iterable<string>): string {
  const texts = [...code];
  const sources = [...texts, ...kitSources(texts)];
  const words = new Set(sources.flatMap((text) => text.match(/[a-z][\w-]*/g) ?? []));
  // Some blocks are chosen at run time: `q-${isTextarea.value ? 'textarea' : 'input'}`.
  for (const [, choice] of sources.join('\n').matchAll(/`q-\$\{([^}]*)\}/g))
    for (const [, name] of choice!.matchAll(/'([\w-]+)'/g)) words.add(`q-${name}`);
  // Modifiers and colour classes are put together at run time, so the block's or the colour's name decides.
  const isUsed = (name: string) =>
    words.has(name) ||
    (name.startsWith('q-') && words.has(name.replace(/(--|__).*/, ''))) ||
    (/^(text|bg)-/.test(name) && words.has(name.slice(name.indexOf('-') + 1)));
  const selects = (selector: string) => {
    const classes = selector.match(/(?<=\.)[\w-]+/g) ?? [];
    return classes.length > 0 && !/\b(body--|q-)dark\b/.test(selector) && classes.every(isUsed);
  };

  const sheet = postcss.parse(readFileSync(`${root}node_modules/quasar/dist/quasar.css`, 'utf8'));
  sheet.walkRules((rule: Rule) => {
    if (rule.parent?.type === 'atrule' && 'name' in rule.parent && rule.parent.name.endsWith('keyframes'))
      return;
    if (rule.selector === ':root') {
      // Its colours are ours.
      rule.walkDecls(
        /^--q-(primary|secondary|accent|positive|negative|info|warning|dark|dark-page)$/,
        (d) => void d.remove(),
      );
      return;
    }
    // A switched-off row of a table keeps its cells usable, focus included.
    const kept = rule.selectors
      .filter(selects)
      .map((selector) => selector.replace(/^\.disabled\b/, '.disabled:not(tr)'));
    if (kept.length === 0) rule.remove();
    else rule.selectors = kept;
  });
  const rest = sheet.toString();
  sheet.walkAtRules(/keyframes$/, (rule) => {
    if (!new RegExp(`animation[^;]*\\b${rule.params}\\b`).test(rest)) rule.remove();
  });
  dropEmpty(sheet);
  return sheet.toString();
}
