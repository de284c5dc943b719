const isUnreadable = (file: File) =>
  new Promise<boolean>((resolve) => {
    const reader = new FileReader();
    reader.onloadend = () => resolve(reader.error !== null);
    reader.readAsArrayBuffer(file.slice(0, 1));
  });

/** Browsers send no file that was written to since the user chose it, and give no reason. Answers its name. */
export async function findChangedFile(body: FormData): Promise<string | undefined> {
  for (const value of body.values())
    if (value instanceof File && (await isUnreadable(value))) return value.name;
  return undefined;
}
