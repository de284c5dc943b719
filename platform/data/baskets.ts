import { Consts } from '@/consts';
import { Dice } from './dice';
import type { Seconds } from './types';
import type { World } from './world';

/** A selection of documents: the inbox of a person, or what a newsletter is made of. */
export interface Basket {
  id: string;
  name: string;
  /** A `BASKET_TYPE_` value. */
  basketType: number;
  owners: string[];
  newsletter: string | null;
}

/** A document in a basket, with the texts that replace its own there. */
export interface BasketArticle {
  id: string;
  basket: string;
  article: string;
  title: string;
  summary: string;
  authorComment: string;
  /** Its place in an inbox: a `BASKET_ARTICLE_` value. */
  userState: string;
  isRead: boolean;
  added: Seconds;
  /** Its place in a newsletter, once the articles were ordered by hand. */
  position?: number;
}

export const blankBasketArticle = () => ({
  title: '',
  summary: '',
  authorComment: '',
  userState: Consts.BASKET_ARTICLE_UNPROCESSED as string,
  isRead: false,
  added: Math.floor(Date.now() / 1000),
});

/** An inbox for everybody, under the number of the person, and a basket for each sector. */
export function createBaskets({ users, sectors }: World): Basket[] {
  const editors = users.filter(({ role }) => role !== 'reader');
  return [
    ...users.map(({ id }) => ({
      id,
      name: 'Inbox',
      basketType: Consts.BASKET_TYPE_INBOX,
      owners: [id],
      newsletter: null,
    })),
    ...sectors.map(({ id, name }, index) => ({
      id: String(users.length + index + 1),
      name: `${name.en} briefing`,
      basketType: Consts.BASKET_TYPE_NEWSLETTER,
      owners: [editors[index % editors.length]!.id, editors[(index + 1) % editors.length]!.id],
      newsletter: id,
    })),
  ];
}

export function createBasketArticles(world: World): BasketArticle[] {
  const dice = new Dice(33);
  const recent = world.documents.filter(({ status }) => status === 'publie').slice(0, 400);
  return createBaskets(world)
    .flatMap(({ id: basket, basketType, newsletter }) => {
      const isInbox = basketType === Consts.BASKET_TYPE_INBOX;
      const themes = world.sectors.find(({ id }) => id === newsletter)?.themeIds;
      const candidates = recent.filter(({ themeId }) => !themes || themes.includes(themeId));
      return dice.some(candidates, dice.between(5, 14)).map(({ id: article, captured }) => ({
        ...blankBasketArticle(),
        basket,
        article,
        authorComment: !isInbox && dice.chance(0.3) ? 'The story of the week.' : '',
        userState: dice.chance(0.7) ? Consts.BASKET_ARTICLE_UNPROCESSED : Consts.BASKET_ARTICLE_SAVED,
        isRead: dice.chance(0.4),
        added: captured,
      }));
    })
    .map((article, index) => ({ ...article, id: String(index + 1) }));
}
