const isUnreadable = (file: File) =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => false,
      () => true,
    );

/** Browsers send no file that was written to since the user chose it, and give no reason. Answers its name. */
export async function findChangedFile(body: FormData): Promise<string | undefined> {
  for (const value of body.values())
    if (value instanceof File && (await isUnreadable(value))) return value.name;
  return undefined;
}
