import type { AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

type Request = (name: string) => PromiseLike<AnyModel>;

/** The signed-in user, whom every page asks for once. */
export async function getCurrentUser(): Promise<AnyModel> {
  return (mainChannel.request as Request)('store:user:getCurrent');
}
