import sheet from '../../../../styles/tokens.css?raw';

export interface Token {
  name: string;
  value: string;
  note?: string;
}

export interface TokenGroup {
  title: string;
  tokens: Token[];
}

const TOKEN = /--([\w-]+):\s*([^;]+);(?: \/\* (.+?) \*\/)?/g;

/** Reads the tokens out of their sheet, where a comment stands above each group and beside what isn't obvious. */
export function readTokens(text = sheet): TokenGroup[] {
  const [, root = ''] = /^:root \{\n([^]*?)^\}/m.exec(text) ?? [];
  return root.split('\n\n').flatMap((part) => {
    const [, title] = /^\s*\/\* (.+?) \*\/\n/.exec(part) ?? [];
    const tokens = Array.from(part.matchAll(TOKEN), ([, name, value, note]) => ({
      name: name!,
      value: value!.replace(/\s+/g, ' '),
      note,
    }));
    return title ? [{ title, tokens }] : [];
  });
}
