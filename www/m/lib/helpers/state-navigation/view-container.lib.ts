import SlideRegion from '@/ui/core/slide-region';

/** Holds the view of a full-screen layer, which comes in from the right edge and leaves the same way. */
export default class ViewContainer extends SlideRegion {
  edge() {
    return 'right' as const;
  }
}
