/** Gives names to the server's pages. The files in `units/` say which. */
export function publish<Names extends object>(names: Names): Names {
  Object.assign(window, names);
  return names;
}
