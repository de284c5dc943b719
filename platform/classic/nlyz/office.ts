/* A chart as a document for Word, made of the picture that the client has drawn. */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import type { User } from '../../data/types';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { sentPicture } from '../pieces/sent-picture';

/** The last one of each person. */
const pictures = new WeakMap<User, { refid: string; image: string }>();

/** What stands above the graphics that a person was shown, by their ids. */
const headings = new WeakMap<User, Map<string, string>>();

export function headOfficeDocument({ user }: Call, refid: string, heading: string): void {
  headings.set(user, (headings.get(user) ?? new Map<string, string>()).set(refid, heading));
}

export function officeDocument({ user, asked }: Call): ClassicAnswer {
  const picture = pictures.get(user);
  if (picture?.refid !== asked.text('refid')) throw notFound();
  const heading = headings.get(user)?.get(picture.refid);
  const content = String(
    html`<html>
      <meta charset="utf-8" />${heading && html`<h2>${heading}</h2>`}<img
        src="${picture.image}"
        width="600"
        alt=""
      />
    </html>`,
  );
  return { file: { name: 'chart.doc', type: 'application/msword', content } };
}

export default {
  saveGraphPicture(call) {
    pictures.set(call.user, { refid: call.asked.text('refid'), image: sentPicture(call) });
    return {};
  },
} satisfies ClassicModule;
