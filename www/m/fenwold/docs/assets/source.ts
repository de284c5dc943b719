const BLOCKS = ['template', 'script', 'style'] as const;

export type SourceParts = Partial<Record<(typeof BLOCKS)[number], string>>;

/** The blocks of a component's file, those that it has. */
export function cutSource(source: string): SourceParts {
  const parts = BLOCKS.map((name) => [
    name,
    // From the first opening tag to the last closing one: a template may hold others.
    new RegExp(`<${name}[^>\\n]*>[^]*</${name}>`).exec(source)?.[0] ?? '',
  ]);
  return Object.fromEntries(parts.filter(([, text]) => text)) as SourceParts;
}
