import App from '@/app';
import UserRequest from '@/corvex/models/user-request.model';
import { Collection, type Actions } from '@/lib/mvc';

export default class UserRequests extends Collection<UserRequest> {
  static model = UserRequest;
  static path = '/search/';

  /** How many searches a user can pin, and of how many he can have the new results sent. */
  declare maxFavorites: number;
  declare maxAlerts: number;

  preinitialize(models?: readonly object[] | null, options?: object) {
    super.preinitialize(models, options);
    this.maxFavorites = 20;
    this.maxAlerts = 10;
  }

  actions(): Actions {
    return { requests: UserRequest.path };
  }

  hasTooManyFavorites(): boolean {
    return this.filter((request) => request.get('isFavorite')).length >= this.maxFavorites;
  }

  hasTooManyAlerts(): boolean {
    return this.filter((request) => request.get('isAlert')).length >= this.maxAlerts;
  }
}

App.setCollections({ UserRequests });
