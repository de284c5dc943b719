/* A chart as a document for Word, made of the picture that the client has drawn. */
import type { ClassicAnswer, ClassicModule } from '../../classic-pages';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import type { User } from '../../data/types';
import { pictureOf } from '../space/charts';

/** The last one of each person. */
const pictures = new WeakMap<User, { refid: string; image: string }>();

export function officeDocument({ user, asked }: Call): ClassicAnswer {
  const picture = pictures.get(user);
  if (picture?.refid !== asked.text('refid')) throw notFound();
  const content = String(
    html`<html>
      <meta charset="utf-8" /><img src="${picture.image}" width="600" alt="" />
    </html>`,
  );
  return { file: { name: 'chart.doc', type: 'application/msword', content } };
}

export default {
  saveGraphPicture(call) {
    pictures.set(call.user, { refid: call.asked.text('refid'), image: pictureOf(call) });
    return {};
  },
} satisfies ClassicModule;
