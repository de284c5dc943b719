import Users from '@/corvex/collections/users.coll';
import User from '@/corvex/models/user.model';
import Store, { type ItemRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

export class UserStore extends Store<User, Users> {
  static model = User;
  static collection = Users;

  get currentUser(): User | undefined {
    return User.current;
  }

  getCurrent(request: StoreRequest<User> = {}): StorePromise<User> {
    const profile = new User();
    Object.assign(profile.options, { withPermissions: true, withHighlightedTerms: true });
    return this.remember({ ...request, once: true }, profile.url(), {
      about: profile,
      read: (answer) => {
        // He may be known by his id already, as the author of something.
        const user = (User.current = User.fromAnswer(answer));
        Object.assign(user.options, profile.options);
        return user;
      },
    });
  }

  /** Saves a user: whoever is signed in, unless the request names another. */
  update(request: ItemRequest<User>): StorePromise<User> {
    const isNamed = request.model || request.id;
    return super.update(isNamed ? request : { ...request, model: this.currentUser ?? new User() });
  }

  /** Counts a followed item more or less; the server's own count comes with the next start. */
  updateFollowNb(isFollowed: boolean): void {
    const count = Number(this.currentUser?.get('nbFollowedItems') ?? 0);
    this.currentUser?.set('nbFollowedItems', count + (isFollowed ? 1 : -1));
  }

  /** Ends the session. It never fails: whoever wants to leave, leaves. */
  logout(): StorePromise<User> {
    const user = this.currentUser ?? new User();
    return this.send({}, async () => {
      await Promise.allSettled([user.save({ logout: true })]);
      return user;
    });
  }

  /** Remembers whether the terms of a kind are highlighted in documents. */
  updateTermSelection({ id, state, ...request }: StoreRequest<User> & { state: unknown }) {
    const data = { preference: id, value: state };
    return this.act({ ...request, model: this.currentUser ?? new User(), data }, 'updateHighlight');
  }
}

const operations = [
  'getCollection',
  'getItem',
  'getCurrent',
  'update',
  'updateFollowNb',
  'logout',
  'updateTermSelection',
] as const;

export default new UserStore().answer('user', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'user', UserStore, typeof operations> {}
}
