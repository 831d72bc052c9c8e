/*
 * Draws the card that opens the community: three overlapping faces, two lines of words, a fan of
 * clips and an arrow. Whether the screen is active goes to both the faces and the fan: the faces
 * ask for people again on each return, and the fan rests while the screen is away. `facesOf` mixes
 * people with drawn faces, so the row is full even before an answer has come.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { useAccount } from '#/core/account';
import { useFace } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { type GoTo, useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { GOLD, radius, size, themed, useTheme } from '#/core/theme';
import { Fan } from '#/home/cards/Fan';
import { facesOf } from '#/home/cards/faces';
import { FitText } from '#/platform/FitText';
import { type RailPerson, storyRail } from '#/social/storyPeople';
import face0 from '../../../assets/socials-face0.jpg';
import face1 from '../../../assets/socials-face1.jpg';
import face2 from '../../../assets/socials-face2.jpg';

/**
 * `facesOf` gives numbers from 0 to 2 that point into this list, so it must keep three pictures.
 */
const DRAWN = [face0, face1, face2];

/** The way into the feed, with the faces of those who have something to tell. */
export const CommunityCard = memo(function CommunityCard({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const bold = useFace('bold');
  const active = useIsActive();
  // The card and the fan share this handler, because the fan has a touch area of its own inside
  // the card and a tap there must lead to the same place.
  const open = () => goTo('community');
  return (
    <Press aria-label="Open Didaru Zodevod" onPress={open} style={styles.card} held={styles.held}>
      <Faces active={active} />
      <View style={styles.words}>
        <FitText least={0.62} style={[styles.title, bold]}>
          Didaru Zodevod
        </FitText>
        <FitText least={0.6} style={styles.text}>
          Explore · Find friends · Livestream
        </FitText>
      </View>
      <Fan active={active} onPress={open} />
      <Icon name="chevron-forward" size={18} color={colors.gold} />
    </Press>
  );
});

function Faces({ active }: { active: boolean }) {
  const styles = useStyles();
  const [account] = useAccount();
  // Undefined while nobody is signed in; then `facesOf` leaves no one out. It is also a dependency
  // of the effect below, so a change of account asks for the people anew.
  const me = account?.user.id;
  // Empty until the first answer, which shows the drawn faces 0, 1 and 2.
  const [rail, setRail] = useState<RailPerson[]>([]);
  useEffect(() => {
    // Each return to the tab asks again; what can't be read leaves the faces as they are.
    if (active) storyRail(3).then(setRail, () => {});
  }, [active, me]);
  // The first face lies on top, with zIndex 3, 2 and 1 from left to right, and the plus sign at 4
  // covers them all. The key is the person's id or the drawn face's number, so a face that stays
  // in the row keeps its view when the others change.
  return (
    <View style={styles.faces}>
      {facesOf(rail, me).map((face, at) => (
        <View
          key={typeof face === 'number' ? face : face.user_id}
          style={[styles.face, { zIndex: 3 - at }, at > 0 && styles.behind]}
        >
          {typeof face === 'number' ? (
            <Picture source={DRAWN[face]!} style={StyleSheet.absoluteFill} />
          ) : (
            <Avatar path={face.avatar_path} name={face.name} size={32} />
          )}
        </View>
      ))}
      <View style={styles.plus}>
        <Icon name="add" size={12} color="#1B0320" />
      </View>
    </View>
  );
}

/**
 * The sizes of the faces hang together: 37 less two borders of 2.5 leaves 32, the size given to
 * the avatar. Each face after the first moves on by 37 - 14 = 23, so three take 83 in width.
 * `words` takes the room left between the faces and the fan.
 */
const useStyles = themed(({ colors, soft, dark }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 76,
    paddingVertical: 8,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.45)',
    backgroundColor: colors.card,
    ...soft.up(),
  },
  held: { transform: [{ scale: 0.98 }] },
  faces: { flexDirection: 'row' },
  face: {
    width: 37,
    height: 37,
    overflow: 'hidden',
    borderRadius: 19,
    borderWidth: 2.5,
    borderColor: GOLD,
    backgroundColor: colors.card,
  },
  behind: { marginLeft: -14 },
  plus: {
    position: 'absolute',
    right: -3,
    bottom: -2,
    zIndex: 4,
    width: 16,
    height: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: colors.gold,
  },
  words: { flex: 1 },
  title: { color: dark ? colors.ink : colors.primary, fontSize: 16.5 },
  text: { color: colors.mute, fontSize: size.small },
}));
