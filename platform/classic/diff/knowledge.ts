/* Knowledge documents come in by the dissemination, and become publications of the consultation. */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import { AREAS, COUNTRIES } from '../../data/consultation';
import { refuse } from '../pieces/answers';
import { consultation, filesOf, groupNames, mayChange, now, postOf, typed } from '../pieces/consultation';
import { keepOthersChanges } from '../pieces/opening';

/** A file field that was left empty comes as a file without a name. */
const uploads = ({ body }: Call) =>
  Promise.all(
    Object.values(body)
      .filter((value): value is File => value instanceof File && value.name !== '')
      .map(async (file) => ({ title: file.name, content: Buffer.from(await file.arrayBuffer()) })),
  );

/**
 * Serves as a request of its own and as the first step of uploadKMDoc, so both apply one rule. An
 * answer without respType means that the files may be stored.
 */
async function checkKMDocPDFAttachments(call: Call): Promise<ClassicAnswer> {
  // The content decides, not the file's name: its first five bytes, one character per byte in
  // latin1. With no files at all, `every` holds, so a document can be saved without attachments.
  const arePdf = (await uploads(call)).every(({ content }) => content.toString('latin1', 0, 5) === '%PDF-');
  return arePdf ? {} : { respType: 'ko', YUIParam: { label: '_not_pdf' } };
}

export default {
  checkKMDocPDFAttachments,

  async uploadKMDoc(call) {
    const check = await checkKMDocPDFAttachments(call);
    if (check.respType) return check;
    const { asked } = call;
    const { posts, files } = consultation(call);
    const sent = {
      title: typed(call, 'title'),
      abstract: typed(call, 'abstract'),
      category: asked.text('category'),
      area: asked.text('area'),
      country: asked.text('country'),
      from: asked.number('from') ?? 0,
      to: asked.number('to') ?? 0,
      ongoing: asked.flag('ongoing'),
      results: typed(call, 'results'),
      learning: typed(call, 'learning'),
    };
    // Own properties are looked up, so that an inherited name such as "toString" doesn't count as
    // a known code.
    const isKnown =
      Object.hasOwn(groupNames(call), sent.category) &&
      Object.hasOwn(AREAS, sent.area) &&
      Object.hasOwn(COUNTRIES, sent.country);
    if (!isKnown || !sent.title || !sent.abstract)
      return refuse(call, words('The document is incomplete.', 'Le document est incomplet.'));
    const old = asked.flag('id') ? postOf(call, asked.text('id')) : undefined;
    // An id may belong to another type of post, which must not be overwritten as a document.
    if (old && (old.type !== 'kmdocument' || !mayChange(call, old)))
      return refuse(
        call,
        words('You can’t change this document.', 'Vous ne pouvez pas modifier ce document.'),
      );
    // The post is put under the form's names, so that both sides of the comparison have the same
    // keys; the next step turns them back.
    const stored = old && { ...old.project, title: old.title, abstract: old.text, category: old.group };
    const { title, abstract: text, category: group, ...project } = keepOthersChanges(call, stored, sent);
    const values = { title, text, group, project };
    const post = old
      ? Object.assign(old, values)
      : posts.add({ ...values, type: 'kmdocument', user: call.user.id, time: now() });
    // Going through the post's own files means that an id in file_removed that belongs to another
    // post has no effect.
    for (const { id } of filesOf(call, post)) if (asked.list('file_removed').includes(id)) files.remove(id);
    for (const file of await uploads(call)) files.add({ ...file, post: post.id });
    return { YUIParam: { conversationid: Number(post.id) } };
  },
} satisfies ClassicModule;
