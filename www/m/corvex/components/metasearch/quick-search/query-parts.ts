/** Takes the hashtags out of a text, since a query of hashtags stands for itself: [the text, "#one OR #two"]. */
export function parseQueryAndHashtags(query: string): [text: string, hashtags: string] {
  let isHashtag = false;
  let text = '';
  let hashtags = '';
  for (const character of query) {
    if (character === '#') {
      isHashtag = true;
      hashtags += ' ';
    } else if (!/[a-z\d-]/i.test(character)) {
      isHashtag = false;
    }
    if (isHashtag) hashtags += character;
    else text += character;
  }
  return [text, hashtags.trim().split(' ').join(' OR ')];
}
