import { useState } from 'react';
import { Text, View } from 'react-native';
import { findHelp } from '#/church/help';
import { CHURCH } from '#/core/church';
import { clickToChat, openLink } from '#/core/contact';
import { Icon, type IconName } from '#/core/Icon';
import { Card, Field, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';

/** Common questions, and two ways to more help. */
export function Help({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [search, setSearch] = useState('');
  const [open, setOpen] = useState<string | null>(null);
  const found = findHelp(search);
  const write = () =>
    openLink(clickToChat(CHURCH.helpWhatsapp, 'Hello Halvo Orvane media team, I need help with the app: '));
  return (
    <>
      <View>
        <Text role="heading" style={styles.title}>
          Help center
        </Text>
        <Text style={ui.mute}>Quick answers, and real people when you need them.</Text>
      </View>
      <Field
        label="Search help"
        placeholder="e.g. password, notifications, give"
        value={search}
        onChangeText={setSearch}
      />
      {found.map(([question, answer]) => {
        const shown = question === open;
        return (
          <Card key={question} onPress={() => setOpen(shown ? null : question)} expanded={shown}>
            <View style={styles.row}>
              <Text style={[ui.strong, styles.grow]}>{question}</Text>
              <Icon name={shown ? 'chevron-up' : 'chevron-down'} size={18} color={colors.mute} />
            </View>
            {shown && <Text style={ui.body}>{answer}</Text>}
          </Card>
        );
      })}
      {found.length === 0 && (
        <Text style={ui.mute}>No answer matches that. Ask Veyla or message the media team below.</Text>
      )}
      <Text style={[ui.strong, styles.more]}>Still need help?</Text>
      <Way
        icon="sparkles"
        ground={colors.primary}
        title="Ask Veyla"
        text="Get an answer straight away, any time."
        onPress={() => goTo('ask')}
      />
      <Way
        icon="logo-whatsapp"
        ground="#1FAF54"
        title="Message the media team on WhatsApp"
        text="For app problems, or to talk to the app’s developer directly."
        onPress={write}
      />
    </>
  );
}

interface WayProps {
  icon: IconName;
  ground: string;
  title: string;
  text: string;
  onPress(): void;
}

function Way({ icon, ground, title, text, onPress }: WayProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Card onPress={onPress} style={styles.row}>
      <View style={[styles.sign, { backgroundColor: ground }]}>
        <Icon name={icon} size={22} color="#FFFFFF" />
      </View>
      <View style={styles.grow}>
        <Text style={ui.strong}>{title}</Text>
        <Text style={ui.mute}>{text}</Text>
      </View>
      <Text style={styles.next}>›</Text>
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  title: { color: colors.ink, fontSize: size.big, lineHeight: 31, fontWeight: '800' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  grow: { flex: 1, gap: 2 },
  more: { marginTop: 10 },
  sign: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  next: { color: colors.mute, fontSize: size.big },
}));
