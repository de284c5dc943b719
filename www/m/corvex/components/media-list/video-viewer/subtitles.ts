/**
 * Turns the nested output of the speech recognition into one flat list of lines, channel after
 * channel. Two colours take turns whenever the speaker changes, and that state runs on across
 * channels. Missing or null parts at any level are passed over.
 */
type Speaker = string | number | null | undefined;

/** One thing that somebody says in a video. Times are in seconds. */
export interface Subtitle {
  /** Its number in its channel, from 1. */
  nb: number;
  startTime: number;
  endTime: number;
  spk: Speaker;
  /** The colour changes with the speaker. */
  spkClass: string;
  content: string;
}

interface Segment {
  start: number | string;
  end: number | string;
  speaker_id?: Speaker;
  hypotheses?: { transcript?: string }[];
}

/** What the speech recognition writes. */
export type SpeechFile = readonly ({ channels?: ({ segments?: (Segment | null)[] } | null)[] } | null)[];

const GREY = 'video-viewer-subtitle__spk-grey';
const BLUE = 'video-viewer-subtitle__spk-blue';

/**
 * Gives an empty list for whatever isn't an array, so the flatMap calls need no checks of their
 * own.
 */
const listOf = <T>(value: readonly T[] | null | undefined): readonly T[] =>
  Array.isArray(value) ? (value as readonly T[]) : [];

export function toSubtitles(file: SpeechFile): Subtitle[] {
  let spkClass = GREY;
  let speaker: Speaker = '';
  return listOf(file)
    .flatMap((result) => listOf(result?.channels))
    .flatMap((channel) =>
      listOf(channel?.segments).flatMap((segment, index) => {
        if (!segment) return [];
        // Compares with the last segment kept, not with a list of speakers: A, B, C gives blue,
        // grey, blue.
        if (segment.speaker_id !== speaker) {
          spkClass = spkClass === GREY ? BLUE : GREY;
          speaker = segment.speaker_id;
        }
        // The index counts skipped segments too, so numbers can have gaps. Times may come as text,
        // such as '12.5'.
        return {
          nb: index + 1,
          startTime: Number.parseFloat(String(segment.start)),
          endTime: Number.parseFloat(String(segment.end)),
          spk: speaker,
          spkClass,
          content: segment.hypotheses?.[0]?.transcript ?? '',
        };
      }),
    );
}
