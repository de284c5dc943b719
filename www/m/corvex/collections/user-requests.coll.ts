import App from '@/app';
import UserRequest from '@/corvex/models/user-request.model';
import { Collection, type Actions } from '@/lib/mvc';

export default class UserRequests extends Collection<UserRequest> {
  static model = UserRequest;
  static path = '/search/';

  actions(): Actions {
    return { requests: UserRequest.path };
  }
}

App.setCollections({ UserRequests });
