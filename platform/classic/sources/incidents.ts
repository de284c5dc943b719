import type { ClassicModule } from '../../classic-pages';

const sources: ClassicModule = {
  /** Takes a note about what is wrong with a source. */
  adddiscussiononincident(call) {
    const isComplete = call.asked.text('sourceKey') !== '' && call.asked.text('discussion') !== '';
    return { YUIParam: { data: { status: isComplete } } };
  },
};

export default sources;
