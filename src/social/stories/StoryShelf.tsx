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
export function StoryShelf({ leader, open, onOpen, onProfile, say, ...rail }: StoryShelfProps) {
  const { me, thumbs } = rail;
  const { people: all } = useRail(thumbs);
  // Who looks at others has seen their own.
  const people = thumbs && open !== me.id ? all.filter(({ user_id }) => user_id !== me.id) : all;
  const close = () => onOpen(undefined);
  const start = people.findIndex(({ user_id }) => user_id === open);
  return (
    <>
      <StoryRail {...rail} onAdd={() => onOpen(true)} onOpen={(shown, at) => onOpen(shown[at]!.user_id)} />
      {start >= 0 && (
        <StoryViewer
          people={people}
          start={start}
          me={me.id}
          leader={leader}
          onClose={close}
          onProfile={onProfile}
        />
      )}
      {open === true && (
        <StoryComposer
          userId={me.id}
          onClose={close}
          onDone={() => {
            close();
            say('Added to your story ✨');
          }}
        />
      )}
    </>
  );
}
