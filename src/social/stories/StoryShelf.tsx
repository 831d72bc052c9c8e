import { useRef } from 'react';
import { StoryComposer } from '#/social/stories/StoryComposer';
import { StoryRail, type StoryRailProps } from '#/social/stories/StoryRail';
import { StoryViewer } from '#/social/stories/StoryViewer';
import { useRail } from '#/social/stories/useRail';

export interface StoryShelfProps extends Pick<StoryRailProps, 'me' | 'thumbs' | 'lives' | 'onLive'> {
  /** Church leaders may delete any story. */
  leader?: boolean;
  /** Whose stories show over the screen, or true while the member makes one. */
  open: string | true | undefined;
  onOpen(open: string | true | undefined): void;
  /** Opens a member's page. */
  onProfile(id: string): void;
  /** Shows a passing notice. */
  say(text: string): void;
}

/** The rail of stories with all that it opens. What is open belongs to the target of the screen around it. */
export function StoryShelf({ leader, open, onOpen, onProfile, say, ...shown }: StoryShelfProps) {
  const { me, thumbs } = shown;
  const rail = useRail(thumbs);
  // Who looks at others has seen their own.
  const listed =
    thumbs && open !== me.id ? rail.people.filter(({ user_id }) => user_id !== me.id) : rail.people;
  // Whose stories were seen moves back in the rail, perhaps out of what was read of it.
  const last = useRef(listed);
  if (listed.some(({ user_id }) => user_id === open)) last.current = listed;
  const people = last.current;
  const close = () => onOpen(undefined);
  const start = people.findIndex(({ user_id }) => user_id === open);
  return (
    <>
      <StoryRail
        {...shown}
        rail={rail}
        onAdd={() => onOpen(true)}
        onOpen={(all, at) => onOpen(all[at]!.user_id)}
      />
      {start >= 0 && (
        <StoryViewer
          people={people}
          goesOn
          start={start}
          me={me.id}
          leader={leader}
          onClose={close}
          onProfile={onProfile}
        />
      )}
      {open === true && (
        <StoryComposer userId={me.id} onClose={close} onDone={() => say('Added to your story ✨')} />
      )}
    </>
  );
}
