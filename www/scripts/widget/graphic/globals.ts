/** Calls the function of the page that the platform's data name, such as "nlyzShowDocListInTab" or "parent.show". */
export function callGlobal(path: string, ...values: unknown[]): void {
  let holder: unknown;
  let found: unknown = window;
  for (const name of path.split('.')) [holder, found] = [found, Reflect.get(Object(found), name)];
  if (typeof found === 'function') Reflect.apply(found, holder, values);
  else console.warn(`The page has no function "${path}"`);
}
