import { useState } from 'react';
import { Text, View } from 'react-native';
import { useRowAction } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Card, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import type { Rights } from '#/core/standing';
import { themed, useTheme } from '#/core/theme';
import { type Milestone, mayShare, milestoneOf } from '#/shepherds/celebrating/celebrated';
import { publishMilestone, removeMilestone } from '#/shepherds/celebrating/data';
import { ProposeMilestone } from '#/shepherds/celebrating/ProposeMilestone';
import { fmt } from '#/shepherds/format';
import { Btn } from '#/shepherds/kit/Btn';
import { goldInk } from '#/shepherds/kit/goldInk';
import { Label } from '#/shepherds/kit/Label';
import { Panel } from '#/shepherds/kit/Panel';
import { Problem } from '#/shepherds/kit/Problem';

/** What the church celebrates, and for senior leadership what waits to be shown. */
export function Milestones({ milestones, rights }: { milestones: Milestone[]; rights: Rights }) {
  const styles = useStyles();
  const ui = useUi();
  const [proposing, setProposing] = useState(false);
  const act = useRowAction((_: string, run: () => Promise<void>) => run());
  const pending = rights.isTop ? milestones.filter(({ status }) => status === 'pending') : [];
  const published = milestones.filter(({ status }) => status === 'published');
  const remove = ({ id }: Milestone) => void act.go(id, () => removeMilestone(id));
  return (
    <>
      <View style={styles.head}>
        <View style={styles.name}>
          <Label>Ministry milestones</Label>
        </View>
        {rights.isLeader && (
          <Btn small kind="ghost" icon="add" title="Share a milestone" onPress={() => setProposing(true)} />
        )}
      </View>
      <Problem text={act.error} />
      {pending.length > 0 && (
        <Panel kicker={`Waiting for your approval\u00a0· ${pending.length}`}>
          {pending.map((milestone) => (
            <View key={milestone.id} style={styles.pending}>
              <Text style={ui.strong}>{milestone.title}</Text>
              {milestone.body && <Text style={ui.body}>{milestone.body}</Text>}
              {!mayShare(milestone) && (
                <Text style={ui.error}>No permission from the person yet — cannot be published.</Text>
              )}
              <View style={styles.buttons}>
                <Btn
                  small
                  icon="checkmark"
                  title="Publish"
                  disabled={act.busy(milestone.id) || !mayShare(milestone)}
                  onPress={() => void act.go(milestone.id, () => publishMilestone(milestone))}
                />
                <Btn
                  small
                  kind="ghost"
                  title="Remove"
                  disabled={act.busy(milestone.id)}
                  onPress={() => remove(milestone)}
                />
              </View>
            </View>
          ))}
        </Panel>
      )}
      {published.map((milestone) => (
        <Row key={milestone.id} milestone={milestone} onRemove={rights.isTop ? remove : undefined} />
      ))}
      {published.length === 0 && (
        <Text style={ui.mute}>
          New communities launched, baptism services, graduations and testimonies will be celebrated here.
        </Text>
      )}
      {proposing && <ProposeMilestone onClose={() => setProposing(false)} />}
    </>
  );
}

function Row({ milestone, onRemove }: { milestone: Milestone; onRemove?(milestone: Milestone): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { kind, title, body, figure, happened_on } = milestone;
  const { label, icon, color } = milestoneOf(kind);
  return (
    <Card style={styles.row}>
      <View style={[styles.tile, { backgroundColor: color }]}>
        <Icon name={icon} size={20} color="#FFFFFF" />
      </View>
      <View style={styles.grow}>
        <Text style={styles.kind}>
          {label}&nbsp;· {phoneDate(happened_on, 'year')}
        </Text>
        <Text style={ui.strong}>{title}</Text>
        {body && <Text style={ui.body}>{body}</Text>}
      </View>
      {figure ? <Text style={styles.figure}>{fmt(figure)}</Text> : null}
      {onRemove && (
        <Press aria-label={`Remove ${title}`} onPress={() => onRemove(milestone)} style={styles.remove}>
          <Icon name="close" size={18} color={colors.mute} />
        </Press>
      )}
    </Card>
  );
}

const useStyles = themed(({ colors, dark }) => ({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10, marginTop: 8 },
  // The button goes under it where it would break a word.
  name: { flexGrow: 1, flexBasis: 120 },
  grow: { flex: 1, minWidth: 0, gap: 2 },
  pending: { gap: 6 },
  buttons: { flexDirection: 'row', gap: 10, marginTop: 2 },
  row: { flexDirection: 'row', gap: 12, padding: 14 },
  tile: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  kind: {
    color: goldInk(dark),
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  figure: { color: colors.primary, fontSize: 24, lineHeight: 31, fontWeight: '800' },
  remove: { width: 44, height: 44, margin: -8, alignItems: 'center', justifyContent: 'center' },
}));
